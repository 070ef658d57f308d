export interface StewardTemplate {
  id: string;
  label: string;
  /** Holds {cars}, {penalty} and {lap}. */
  text: string;
}

/** Used while the league has no templates of its own. In English, as all drivers read them. */
export const stewardTemplates: readonly StewardTemplate[] = [
  { id: 'noted', label: 'Noted', text: 'Incident involving {cars} has been noted.' },
  {
    id: 'investigation',
    label: 'Under investigation',
    text: 'Incident involving {cars} is under investigation.',
  },
  { id: 'nfa', label: 'No further action', text: 'Incident involving {cars}: no further action.' },
  {
    id: 'after-race',
    label: 'Decided after the race',
    text: 'Incident involving {cars} will be decided after the race.',
  },
  { id: 'penalty', label: 'Penalty', text: '{cars} will receive a {penalty} penalty.' },
];

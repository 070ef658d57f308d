/** The event of the season that a finish would count for. */
export interface TonightRound {
  readonly round: number | null;
  /** Events of the season. */
  readonly of: number;
  /** Its place among them. */
  readonly index: number | null;
  readonly name: string;
  readonly date: string;
  /** How it was found; null with a warning. */
  readonly by: 'subsession' | 'today' | 'recent' | null;
  readonly warn?: 'unscheduled' | 'other-subsession';
}

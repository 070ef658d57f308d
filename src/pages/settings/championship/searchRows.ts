// What the search of the settings finds around championships.
import type { SearchRow } from '../searchRow.ts';
import './championshipTexts.ts';

/**
 * Static rows that give a settings search its hits for championship panels. Each pairs a section
 * with a text key for the label, and some add a key for further search terms.
 */
const section = 'league-championship';

/**
 * The last row names the schedule section itself, so it doesn't follow a change of the shared
 * constant above.
 */
export const championshipRows: readonly SearchRow[] = [
  { section, labelKey: 'control.champ.panel.standings', termsKey: 'control.champ.panel.terms' },
  {
    section,
    labelKey: 'control.champ.panel.rounds',
    termsKey: 'control.champ.panel.rounds.terms',
    comesLater: true,
  },
  { section, labelKey: 'control.champ.panel.entries', termsKey: 'control.champ.panel.entries.terms' },
  { section, labelKey: 'control.champ.panel.points', termsKey: 'control.champ.panel.points.terms' },
  { section, labelKey: 'control.champ.panel.playoff' },
  { section, labelKey: 'control.champ.panel.sheet' },
  {
    section: 'league-schedule',
    labelKey: 'control.settings.league.tab.schedule',
    termsKey: 'control.leagueSchedule.page.terms',
  },
];

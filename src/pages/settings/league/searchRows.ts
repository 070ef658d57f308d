// What the search of the settings finds around the hosted league.
import type { SearchRow } from '../searchRow.ts';
import './leagueTexts.ts';

const section = 'league-profiles';

export const leagueRows: readonly SearchRow[] = [
  { section, labelKey: 'control.settings.leagueBroadcast.label', termsKey: 'control.settings.league.terms' },
  { section, labelKey: 'control.settings.leagueBroadcast.onAir' },
  { section, labelKey: 'control.settings.liveries.title', termsKey: 'control.settings.liveries.terms' },
];

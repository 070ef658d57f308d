import type { Translate } from '#common/lib/translateType.ts';
import './championshipTexts.ts';

/** What the service answers when a step with a sheet fails. */
const errorKeys: Readonly<Record<string, string>> = {
  'no web-app URL set': 'noAddress',
  'no championships found (need a Roster or Results tab)': 'noChampionships',
  'championship changed during sync; retry': 'changed',
  'the sheet is empty; last saved standings retained': 'empty',
  'not sheet-backed': 'notLinked',
  'official mode: standings come from the cloud season': 'official',
  'sync already running': 'running',
  'sheet sync failed; last saved standings retained': 'syncFailed',
  'a simulated race is not sent to a league': 'simulated',
  'simulated-race': 'simulated',
  'no classified field yet — join a session with cars, then try again': 'noField',
};

/** In the operator's language. What the league's own sheet answers stays as it is. */
export function sheetErrorText(error: string | undefined, t: Translate): string {
  const key = errorKeys[error ?? ''];
  if (key) return t(`control.champ.panel.sheetError.${key}`);
  return error || t('control.champ.panel.status.failed');
}

import type { Translate } from '#common/lib/translateType.ts';
import { isDiskFull } from '../isDiskFull.ts';
import './setupTexts.ts';

/** What the service says when it fails in these ways. */
const failures: Readonly<Record<string, string>> = {
  'not a setup file': 'importFailed',
  'setup not found': 'gone',
};

/** Why a set-up couldn't be written to a file, or read from one. */
export function setupFileFault(t: Translate, error: string, name = ''): string {
  if (isDiskFull(error)) return t('control.settings.seriesProfiles.diskFull');
  return t(`control.settings.seriesProfiles.${failures[error] ?? 'error'}`, { error, name });
}

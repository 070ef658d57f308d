/*
 * Shows a failure of the rally workspace as a banner with two parts: the fact, chosen by the error
 * code alone, and the remedy, which may also look at the error's detail or the reader's status.
 * Both lookups cover each code of RallyErrorCode, so a new code needs an entry in both.
 */
import type { RallyErrorCode, RallyReaderStatus, RallyWorkspaceState } from '#common/domain/bridge/rally.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Banner } from '../core/ui/Banner.tsx';

type Failure = NonNullable<RallyWorkspaceState['error']>;

export function RallyError({ error, status }: { error: Failure; status: RallyReaderStatus }) {
  const t = useTranslate();
  return (
    <Banner level="warn" alert fact={factOf(t, error.code)} className="rally-error">
      {remedyFor(t, error, status)}
    </Banner>
  );
}

function factOf(t: Translate, code: RallyErrorCode): string {
  const facts: Readonly<Record<RallyErrorCode, string>> = {
    disabled: t('control.rally.error.disabled'),
    busy: t('control.rally.error.busy'),
    'file-read': t('control.rally.error.fileRead'),
    'invalid-results': t('control.rally.error.invalidResults'),
    'invalid-save': t('control.rally.error.invalidSave'),
    'native-unavailable': t('control.rally.error.nativeUnavailable'),
  };
  return facts[code];
}

function remedyFor(t: Translate, { code, detail }: Failure, { reason }: RallyReaderStatus): string {
  switch (code) {
    case 'invalid-results':
      if (detail === undefined) return t('control.rally.fix.encoding');
      // The detail is a path into the file: "$" alone is its root, while "$.stages[1].order" is
      // shown as the place to look at.
      return detail === '$'
        ? t('control.rally.fix.wholeFile')
        : t('control.rally.fix.place', { place: detail });
    case 'invalid-save':
      return detail === 'unsupported-container-layout'
        ? t('control.rally.fix.saveLayout')
        : t('control.rally.fix.saveDamaged');
    case 'native-unavailable':
      // The error carries the code, but what helps depends on the reason that the reader's status
      // gives.
      if (reason === 'windows-x64-required') return t('control.rally.fix.windowsOnly');
      return reason === 'reader-unavailable'
        ? t('control.rally.fix.sameUser')
        : t('control.rally.fix.startAgain');
    case 'file-read':
      return t('control.rally.fix.file');
    case 'disabled':
      return t('control.rally.switchOn');
    case 'busy':
      // No remedy for this one: the banner shows its fact alone.
      return '';
  }
}

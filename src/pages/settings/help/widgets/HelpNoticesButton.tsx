/*
 * Draws a button that asks the bridge to open the third-party notices and shows a failure next to
 * it; where the bridge lacks the method, nothing is rendered.
 */
import { useState } from 'react';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import '../helpTexts.ts';

/** Opens the licences of what the program is built on. Nothing in pages that can't. */
export function HelpNoticesButton() {
  const t = useTranslate();
  const [error, setError] = useState('');
  const { openThirdPartyNotices } = getBridge();
  if (!openThirdPartyNotices) return null;
  const open = async () => {
    setError('');
    // A rejection is turned into the shape of an answer with an error, so both kinds of failure
    // reach the one check below.
    const answer = await openThirdPartyNotices().catch((reason: unknown) => ({ error: String(reason) }));
    if (answer.error) setError(answer.error);
  };
  return (
    <>
      <Button className="help-btn" data-doc-href="THIRD-PARTY-NOTICES.md" onClick={open}>
        {t('control.help.notices.open')}
      </Button>
      {error && (
        <span role="alert" className="help-red">
          {t('control.help.notices.failed', { error })}
        </span>
      )}
    </>
  );
}

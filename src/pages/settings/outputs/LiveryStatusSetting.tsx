/*
 * Shows how many cars have a paint that was found, and lets the operator refresh the car images.
 * The counts are read through the bridge on mount and again after each refresh, because the busy
 * flag is a dependency of the effect that reads them. The answer to a refresh is kept apart from
 * the counts, so both can be on screen together. Both bridge calls are optional: without the
 * status call nothing is drawn, without the refresh call the button is disabled.
 */
import { useEffect, useState } from 'react';
import type { LiveryBridge } from '#common/domain/bridge/liveries.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import './outputTexts.ts';
import './outputs.css';

type Status = Awaited<ReturnType<LiveryBridge['getLiveryStatus']>>;

/** How many cars of the field are shown in their own paint. */
export function LiveryStatusSetting() {
  const t = useTranslate();
  const { getLiveryStatus, refreshCarImages } = getBridge();
  const [status, setStatus] = useState<Status | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [result, setResult] = useState<{ ok: boolean; text: string } | null>(null);
  useEffect(() => {
    // Nothing is read while a refresh runs; the effect runs again once isBusy falls back to false.
    // A failed read is dropped and leaves the last status in place, or null if there was none.
    if (!isBusy) getLiveryStatus?.().then(setStatus, () => {});
  }, [getLiveryStatus, isBusy]);

  const refresh = async () => {
    if (!refreshCarImages) return;
    setBusy(true);
    // A rejection becomes an object with an error field, so the code below is reached either way
    // and the button doesn't stay busy.
    const answer = await refreshCarImages().catch((error: unknown) => ({ error: messageOf(error) }));
    setBusy(false);
    setResult(
      'error' in answer
        ? { ok: false, text: t('control.settings.livery.failed', { error: answer.error }) }
        : { ok: true, text: t('control.settings.livery.cleared', { n: answer.cleared }) },
    );
  };
  if (!getLiveryStatus) return null;
  return (
    <Line size="l" label={t('control.settings.livery.label')} hint={t('control.settings.livery.hint')}>
      <div className="out-livery">
        <Summary status={status} />
        <Button busy={isBusy} disabled={!refreshCarImages} onClick={refresh}>
          {t(isBusy ? 'control.settings.livery.refreshing' : 'control.settings.livery.refresh')}
        </Button>
        {result?.ok && (
          <p className="set-note ok" role="status">
            {result.text}
          </p>
        )}
        {result && !result.ok && <Message>{result.text}</Message>}
      </div>
    </Line>
  );
}

function Summary({ status }: { status: Status | null }) {
  const t = useTranslate();
  // Without the test for zero, 0 of 0 cars would pass as a whole field below and be shown as a
  // success.
  if (!status || status.total === 0) {
    return <p className="out-note">{t('control.settings.livery.noField')}</p>;
  }
  const { found, total, link, paintsDir } = status;
  const isWhole = found === total;
  const fact =
    found === 0
      ? t('control.settings.livery.none', { total })
      : t('control.settings.livery.found', { found, total });
  return (
    <>
      {isWhole ? <p className="set-note ok">{fact}</p> : <Message>{fact}</Message>}
      {(link || paintsDir) && (
        <p className="out-note">
          {link
            ? t('control.settings.livery.viaLink', { name: link })
            : t('control.settings.livery.dir', { dir: paintsDir ?? '' })}
        </p>
      )}
      {!isWhole && (
        <p className="out-note">
          {link
            ? t('control.settings.livery.missingHintLink', { name: link })
            : t('control.settings.livery.missingHint')}
        </p>
      )}
    </>
  );
}

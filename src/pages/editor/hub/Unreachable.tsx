/*
 * Tells that the designs can't be reached and offers a retry, whose key is busy while the caller's
 * onRetry runs.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';

/** On every page of the home that shows designs. */
export function Unreachable({ onRetry }: { onRetry: () => Promise<void> }) {
  const t = useTranslate();
  const [isBusy, setBusy] = useState(false);
  // Waits for the promise of onRetry, so a caller has to return one that lasts as long as the
  // loading does.
  const retry = async () => {
    setBusy(true);
    await onRetry();
    setBusy(false);
  };
  return (
    <Empty
      isError
      fact={t('control.studio.home.unreachable')}
      action={
        <Button kind="primary" icon="refresh" busy={isBusy} onClick={() => void retry()}>
          {t('control.studio.save.retry')}
        </Button>
      }
    >
      {t('control.studio.home.unreachableHint')}
    </Empty>
  );
}

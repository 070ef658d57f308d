/*
 * Compares the restart count in the session's health with the highest one seen since mounting, and
 * shows a notice when it rises while OBS has sources. The notice then stays until it is dismissed.
 */
import { useEffect, useRef, useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useObsSourceCount } from '../../monitor/obsSources.ts';
import './bannerTexts.ts';

/** The reader of the simulator had to start again while OBS showed graphics: viewers may have seen them stand still. */
export function TelemetryRestartBanner() {
  const t = useTranslate();
  const restarts = useTopic('session', ({ health }) => health?.restarts ?? 0);
  const sources = useObsSourceCount();
  const highest = useRef<number>(undefined);
  const [isShown, setShown] = useState(false);
  useEffect(() => {
    if (restarts === undefined) return;
    const before = highest.current;
    highest.current = Math.max(before ?? 0, restarts);
    // The first count is just the baseline. A rise from 3 to 4 without sources is stored as well,
    // so sources that appear later run the effect again but find 4 equal to 4 and tell nothing.
    if (before !== undefined && restarts > before && sources > 0) setShown(true);
  }, [restarts, sources]);
  if (!isShown) return null;
  return (
    <Banner
      lane
      level="warn"
      fact={t('control.cp.workerRestartBanner')}
      actions={
        <Button kind="quiet" size="s" onClick={() => setShown(false)}>
          {t('control.cp.workerRestartDismiss')}
        </Button>
      }
    />
  );
}

import { useEffect, useState } from 'react';
import type { PendingCapture } from '#common/domain/bridge/championships.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { askToCount } from './raceToCount.ts';
import './reportTexts.ts';

/** The service hands it over a moment after the flag; a league's spreadsheet may take it. */
const LOOK_MS = 4000;

/** Tells after a race that its result waits for one's own championship: nobody looks for it in the settings. */
export function ResultToCount() {
  const t = useTranslate();
  const hasChampionship = useTopic('championship', ({ championshipId }) => Boolean(championshipId)) === true;
  const [capture, setCapture] = useState<PendingCapture | null>(null);
  const [later, setLater] = useState<string>();
  useEffect(() => {
    if (!hasChampionship) return;
    const look = () => {
      const asked = getBridge().getPendingCapture?.();
      // Without an answer it still stands in the settings.
      asked?.then(setCapture, () => setCapture(null));
    };
    look();
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [hasChampionship]);
  if (!hasChampionship || !capture || capture.roundId === later) return null;
  return (
    <Banner
      level="note"
      fact={t('control.report.toCount', { label: capture.label })}
      actions={
        <>
          <Button kind="quiet" size="s" onClick={() => setLater(capture.roundId)}>
            {t('control.reportPrompt.notNow')}
          </Button>
          <Button
            size="s"
            onClick={() => {
              askToCount(capture.roundId);
              openControlPage('settings', 'league-championship');
            }}
          >
            {t('control.report.toCount.open')}
          </Button>
        </>
      }
    />
  );
}

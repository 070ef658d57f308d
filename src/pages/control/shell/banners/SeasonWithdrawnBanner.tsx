import { useEffect, useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useStoredSwitch } from '../../../core/storage/useStoredSwitch.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { clearSessionEvents } from '../../events/sessionEvents.ts';
import { forgetStoredRows } from '../../events/storedRows.ts';
import { clearIncidentTimeline } from '../../incidents/incidentTimeline.ts';
import './bannerTexts.ts';

/** The standings on air are there for this session only. */
export function SeasonWithdrawnBanner() {
  const t = useTranslate();
  const championship = useTopic('championship', ({ championshipId, cloudSource }) =>
    cloudSource?.withdrawn ? championshipId : null,
  );
  useForgetDrivers();
  const [closed, setClosed] = useState<string | null>(null);
  if (!championship || championship === closed) return null;
  return (
    <Banner
      lane
      alert
      level="warn"
      fact={t('control.cp.seasonWithdrawn.title')}
      actions={
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.cp.staleBanner.close')}
          onClick={() => setClosed(championship)}
        />
      }
    >
      {t('control.cp.seasonWithdrawn.body')}
    </Banner>
  );
}

/** Once the season is gone, the lists of what has happened name its drivers no more. */
function useForgetDrivers() {
  const season = useTopic('championship', ({ cloudSource, standings }) => {
    if (cloudSource?.withdrawn) return 'withdrawn';
    return standings?.drivers.length ? 'there' : 'gone';
  });
  // It often goes when the show is closed, and this window with it.
  const [wasWithdrawn, setWithdrawn] = useStoredSwitch('qor.season.withdrawn');
  useEffect(() => {
    if (!season || wasWithdrawn === (season === 'withdrawn')) return;
    setWithdrawn(season === 'withdrawn');
    if (season !== 'gone') return;
    forgetStoredRows();
    clearSessionEvents();
    clearIncidentTimeline();
  }, [season, wasWithdrawn, setWithdrawn]);
}

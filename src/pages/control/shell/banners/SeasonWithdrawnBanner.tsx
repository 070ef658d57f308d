import { useEffect, useRef, useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { clearSessionEvents } from '../../events/sessionEvents.ts';
import { clearIncidentTimeline } from '../../incidents/incidentTimeline.ts';
import './bannerTexts.ts';

/** The standings on air are there for this session only. */
export function SeasonWithdrawnBanner() {
  const t = useTranslate();
  const championship = useTopic('championship', ({ championshipId, cloudSource }) =>
    cloudSource?.withdrawn ? championshipId : null,
  );
  const hasDrivers = useTopic('championship', ({ standings }) => !!standings?.drivers.length) ?? false;
  useForgetDrivers(Boolean(championship), hasDrivers);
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
function useForgetDrivers(isWithdrawn: boolean, hasDrivers: boolean) {
  const wasWithdrawn = useRef(false);
  useEffect(() => {
    if (wasWithdrawn.current && !isWithdrawn && !hasDrivers) {
      clearSessionEvents();
      clearIncidentTimeline();
    }
    wasWithdrawn.current = isWithdrawn;
  }, [isWithdrawn, hasDrivers]);
}

/*
 * Warns while the championship topic carries a cloud source marked as withdrawn, until the
 * operator closes the warning or the mark goes.
 */
import { useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import './bannerTexts.ts';

/** The standings on air are there for this session only. */
export function SeasonWithdrawnBanner() {
  const t = useTranslate();
  const championship = useTopic('championship', ({ championshipId, cloudSource }) =>
    cloudSource?.withdrawn ? championshipId : null,
  );
  // Holds the id that was closed, not a boolean: another withdrawn championship is still told,
  // while the same one stays closed for as long as this component is mounted.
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

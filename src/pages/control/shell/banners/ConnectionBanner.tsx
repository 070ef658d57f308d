import { useEffect, useState } from 'react';
import { isSameMachine } from '../../../core/server/mayChange.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import './bannerTexts.ts';
import type { Connection } from './useConnection.ts';

/** The gravest of all: what the operator does may not reach the viewers, or the data on air stands still. */
export function ConnectionBanner({
  lostLink,
  frozen,
  waitingForSim,
  bannerKey,
  fixKey,
  sender = '',
}: Connection) {
  const t = useTranslate();
  const [isDismissed, setDismissed] = useState(false);
  useEffect(() => setDismissed(false), [frozen, bannerKey]);
  if (lostLink) return <LostConnection />;
  if (!frozen || isDismissed) return null;
  return (
    <Banner
      lane
      level={waitingForSim ? 'note' : 'hard'}
      className={waitingForSim ? 'calm' : ''}
      fact={t(bannerKey, { sender })}
      actions={
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t(waitingForSim ? 'control.cp.staleBanner.close' : 'control.cp.staleBanner.hide')}
          onClick={() => setDismissed(true)}
        />
      }
    >
      {fixKey && t(fixKey)}
    </Banner>
  );
}

/** A service that crashed is back by then. */
const restartMs = 20_000;

function LostConnection() {
  const t = useTranslate();
  const [isLasting, setLasting] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLasting(true), restartMs);
    return () => clearTimeout(timer);
  }, []);
  // Elsewhere on the network it may be this machine alone that is cut off.
  const body = isSameMachine() ? 'control.cp.lostConnectionBody' : 'control.cp.lostConnectionAway';
  return (
    <Banner lane level="hard" fact={t('control.cp.lostConnection')}>
      {t(isLasting ? 'control.cp.lostConnectionFix' : body)}
    </Banner>
  );
}

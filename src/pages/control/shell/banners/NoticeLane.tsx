import { useEffect, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ShareWaitsBanner } from '../../data-link/ShareWaitsBanner.tsx';
import {
  DamageNotice,
  MaxCarsWarning,
  PerfWarning,
  SaveFailureBanner,
  SessionParseWarning,
  SettingsRecoveryNotice,
  SimKeyWarning,
} from '../health/HealthBanners.tsx';
import './bannerTexts.ts';
import { ConnectionBanner } from './ConnectionBanner.tsx';
import { GuestRoomBanner } from './GuestRoomBanner.tsx';
import { DataLinkSendFailedBanner, GridRefusedBanner, NotSentNotice } from './OperationBanners.tsx';
import { QualifyingArmBanner } from './QualifyingArmBanner.tsx';
import { SafetyCarBanner } from './SafetyCarBanner.tsx';
import { SeasonWithdrawnBanner } from './SeasonWithdrawnBanner.tsx';
import { TelemetryRestartBanner } from './TelemetryRestartBanner.tsx';
import { TestFlagBanner } from './TestFlagBanner.tsx';
import { ThemeMissingBanner } from './ThemeMissingBanner.tsx';
import { useConnection } from './useConnection.ts';
import './noticeLane.css';

/** One line for all that the operator must know: the gravest notice stands in it, the others unfold over the dock. */
export function NoticeLane() {
  const t = useTranslate();
  const connection = useConnection();
  // Before a show no simulator runs: that is no trouble, and hides none.
  const isCalm = connection.waitingForSim && !connection.lostLink;
  const list = useRef<HTMLDivElement>(null);
  const count = useChildCount(list);
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    if (count < 2) setOpen(false);
  }, [count]);
  return (
    <section
      tabIndex={-1}
      aria-label={t('control.cp.notices')}
      className={`cp-notices ${isOpen ? 'open' : ''}`}
      onKeyDown={(event) => {
        if (event.key === 'Escape') setOpen(false);
      }}
    >
      {/* In the order of gravity: the lane shows the first that is there. */}
      <div ref={list} className="cp-notice-list">
        {/* A press that was lost is news for a moment; the connection's own lamp tells of it all the while. */}
        <DataLinkSendFailedBanner />
        <NotSentNotice />
        {!isCalm && <ConnectionBanner {...connection} />}
        <ShareWaitsBanner />
        <SaveFailureBanner />
        <TestFlagBanner />
        <SafetyCarBanner />
        <GridRefusedBanner />
        <SettingsRecoveryNotice />
        <DamageNotice />
        <ThemeMissingBanner />
        <SimKeyWarning />
        <TelemetryRestartBanner />
        <GuestRoomBanner />
        <SessionParseWarning />
        <MaxCarsWarning />
        <SeasonWithdrawnBanner />
        <QualifyingArmBanner />
        <PerfWarning />
        {isCalm && <ConnectionBanner {...connection} />}
      </div>
      {/* Its room is kept, so that the buttons beside it stay where they are. */}
      <Button
        kind="quiet"
        size="s"
        className={count > 1 ? '' : 'ui-away'}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {isOpen ? t('control.cp.fewerNotices') : t('control.cp.moreNotices', { n: count - 1 })}
      </Button>
    </section>
  );
}

/** Each notice knows alone whether it is there. */
function useChildCount(parent: { readonly current: HTMLElement | null }): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    const element = parent.current;
    if (!element) return;
    const read = () => setCount(element.childElementCount);
    const observer = new MutationObserver(read);
    observer.observe(element, { childList: true });
    read();
    return () => observer.disconnect();
  }, [parent]);
  return count;
}

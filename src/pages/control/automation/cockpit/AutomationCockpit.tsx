/*
 * Lays out the automation bar and decides which single message stands beside the director. A hook
 * goes through the sources in order of urgency and returns at the first that has something: a
 * steward cue, a waiting race control action, open chat alerts, a prepared announcement, the note
 * that one was sent, and last an entry that doesn't wait. The announcement on air is drawn
 * separately and can stand next to that message. Each strip is wrapped in a guard that ignores
 * clicks just after it appears.
 */
import { type ReactElement, useEffect, useState } from 'react';
import type { StewardChat } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../../core/bridge/useBridgeStatus.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useBriefState } from '../../../core/ui/useBriefState.ts';
import { hasControlPage, openControlPage } from '../../../core/windows/controlNavigation.ts';
import { useAutoSteward } from '../../race-admin/useAutoSteward.ts';
import { ArmKey } from '../../race-control/ArmKey.tsx';
import { useActionLog } from '../../race-control/actionLog.ts';
import { AutoDirectorNarrator } from './AutoDirectorNarrator.tsx';
import { AutoRaceControlNarrator } from './AutoRaceControlNarrator.tsx';
import { AutoStewardSuggestion } from './AutoStewardSuggestion.tsx';
import { FreshGuard } from './FreshGuard.tsx';
import { pickFeedItem } from './pickFeedItem.ts';
import { openAlerts, StewardChatAlert } from './StewardChatAlert.tsx';
import { AnnouncementOnAir, StewardCueStrip } from './StewardCueStrip.tsx';
import './cockpitTexts.ts';
import './cockpit.css';

/** What works by itself: the director at the left, race control and the stewards beside it. */
export function AutomationCockpit() {
  const t = useTranslate();
  // Only the arm key hangs on this setting. The strip stays, as cues, chat alerts and
  // announcements come from elsewhere.
  const hasRaceControl = useSceneValue((config) => config.autoRaceControl.enabled);
  return (
    <div className="ck">
      <AutoDirectorNarrator />
      <section className="ck-control" aria-label={t('control.dock.panel.autoRaceControl')} tabIndex={-1}>
        {hasRaceControl && <ArmKey />}
        <GravestStrip />
      </section>
    </div>
  );
}

const SENT_MS = 1500;
const LOOK_MS = 1000;

/**
 * The guard takes over the key of the strip, so another message mounts a new guard and its deaf
 * time starts again, while a new render of the same message leaves it alone.
 */
function GravestStrip() {
  const strip = useGravestStrip();
  const announcement = useTopic('session', (session) => session.announcement);
  return (
    <>
      {strip && <FreshGuard key={strip.key}>{strip}</FreshGuard>}
      {announcement && (
        <FreshGuard key="air">
          <AnnouncementOnAir text={announcement} />
        </FreshGuard>
      )}
    </>
  );
}

/** One at a time, beside what viewers read: what runs out first, then what waits, then what is over. */
function useGravestStrip(): ReactElement | null {
  const t = useTranslate();
  const cue = useTopic('session', (session) => session.stewardCue);
  const isOnAir = useTopic('session', (session) => session.announcement !== null);
  const isArmed = useSceneValue(({ autoRaceControl }) => autoRaceControl.enabled && autoRaceControl.armed);
  const log = useActionLog();
  const offer = useAutoSteward();
  const chat = useStewardChat();
  const [isSent, setSent] = useBriefState(false, SENT_MS);
  // Renewed each second so that the choice from the log ages without a new entry. A result logged
  // at 100,000 ms is dropped from 112,000 ms on, at the next tick, so up to about a second late.
  const [now, setNow] = useState(serviceNow);
  useEffect(() => {
    const timer = setInterval(() => setNow(serviceNow()), LOOK_MS);
    return () => clearInterval(timer);
  }, []);

  if (cue) return <StewardCueStrip key={cue.id} cue={cue} />;
  // While race control isn't armed the log is passed over as a whole, even if entries in it still
  // wait.
  const item = isArmed ? pickFeedItem(log, now) : null;
  // This splits the picked entry into two ranks: 'armed' and 'pending' go ahead of chat and
  // offers, and any other status has to wait for the last line.
  const waits = item?.status === 'armed' || item?.status === 'pending';
  if (item && waits) return <AutoRaceControlNarrator key={item.key} item={item} />;
  const alerts = openAlerts(chat);
  if (chat && alerts.length > 0) {
    const onOpen = hasControlPage('steward-chat') ? () => void openControlPage('steward-chat') : undefined;
    // The key is fixed, so a further alert changes the text in place and doesn't make the buttons
    // deaf again.
    return <StewardChatAlert key="chat" epoch={chat.epoch} alerts={alerts} onOpen={onOpen} />;
  }
  // It goes once the service has taken it, over a link that may be down.
  if (offer) return <AutoStewardSuggestion key={offer.key} offer={offer} onSent={() => setSent(true)} />;
  // Ranks below an offer, so if the next one is already there, it takes the place of this note.
  if (isSent) {
    return (
      <div key="sent" className="ck-place ck-strip" role="status">
        <b>{t('control.raceadmin.autostew.send')} ✓</b>
      </div>
    );
  }
  // An entry that doesn't wait for anything gives way to an announcement on air.
  return item && !isOnAir ? <AutoRaceControlNarrator key={item.key} item={item} /> : null;
}

function useStewardChat(): StewardChat | null {
  const { relayStewardChat, onRelayStewardChat } = getBridge();
  const [chat] = useBridgeStatus(relayStewardChat, onRelayStewardChat);
  return chat;
}

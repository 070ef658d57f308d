import equal from 'fast-deep-equal';
import { useLayoutEffect, useState } from 'react';
import type { SponsorVideo as Settings } from '#common/domain/scene/driverCard.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { useCovered, useCoverReport } from '../../../core/frame/covers.tsx';
import { useTopicKnown } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTakeoverScheduler } from '../../timing/takeovers/useTakeoverScheduler.ts';

/** A sponsor's clip beside the driver's card, now and then or when the operator wants it. */
export function DriverCardSponsorVideo({ show }: { show: boolean }) {
  const settings = useSceneValue(({ driverCard }) => driverCard.sponsorVideo, equal);
  // Before the service has spoken, the count of fires is that of an empty configuration.
  const isKnown = useTopicKnown('session');
  return isKnown && settings && <Clips show={show} settings={settings} />;
}

function Clips({ show, settings }: { show: boolean; settings: Settings }) {
  const [failed, setFailed] = useState<readonly string[]>([]);
  const [failedPlay, setFailedPlay] = useState(0);
  const [played, setPlayed] = useState(0);
  const clips = settings.clips.filter(({ url }) => !failed.includes(url));
  const { active, playId } = useTakeoverScheduler({
    enabled: show && settings.enabled && clips.length > 0,
    intervalSec: settings.intervalSec,
    suppressed: !show,
    fire: settings.fire,
    quietUntilMs: 0,
    stateFire: 0,
    held: false,
    timelineFor() {
      const { durationMs = 0 } = clips[played % clips.length] ?? {};
      return durationMs > 0 ? { durationMs, plateauMs: durationMs } : undefined;
    },
  });
  if (playId !== played) setPlayed(playId);

  const clip = clips[(playId - 1) % clips.length];
  if (!active || !clip || playId === failedPlay) return null;
  return (
    <Clip
      key={playId}
      url={clip.url}
      onError={() => {
        // It stays out of the turns while the page lives.
        setFailed([...failed, clip.url]);
        setFailedPlay(playId);
      }}
    />
  );
}

const atHome = { canBe: true, hidden: false };

/** Where there is no room beside the card, it has the card's own place until it ends: neither is cut off. */
function Clip({ url, onError }: { url: string; onError: () => void }) {
  const [host, setHost] = useState<HTMLElement | null>(null);
  const [isAlone, setAlone] = useState(false);
  const { covered } = useCovered('driver-card', host, atHome, measureOverlay);
  useCoverReport('driver-shown', host, true);
  if (covered && !isAlone) setAlone(true);

  useLayoutEffect(() => {
    const card = host?.nextElementSibling;
    if (!host || !card) return;
    const look = () => setAlone((before) => before || !hasRoom(host));
    // Another driver's card can be longer.
    const sizes = new ResizeObserver(look);
    sizes.observe(card);
    look();
    return () => sizes.disconnect();
  }, [host]);
  return (
    <div ref={setHost} className="driver-clip" data-alone={isAlone ? '' : undefined}>
      <video src={resolveMediaPath(url)} muted autoPlay playsInline preload="metadata" onError={onError} />
    </div>
  );
}

/** Whether the clip and the card fit into their common place, which is as wide as what holds them. */
function hasRoom({ parentElement: home }: HTMLElement): boolean {
  if (!home) return true;
  const sides = [...home.children].map((child) => child.getBoundingClientRect());
  const width = Math.max(...sides.map(({ right }) => right)) - Math.min(...sides.map(({ left }) => left));
  return width <= home.getBoundingClientRect().width + 1;
}

import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { SponsorVideo as Settings } from '#common/domain/scene/driverCard.ts';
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
    <video
      key={playId}
      className="driver-clip"
      src={resolveMediaPath(clip.url)}
      muted
      autoPlay
      playsInline
      preload="metadata"
      onError={() => {
        // It stays out of the turns while the page lives.
        setFailed([...failed, clip.url]);
        setFailedPlay(playId);
      }}
    />
  );
}

import equal from 'fast-deep-equal';
import { useState } from 'react';
import { motionReduced } from '../../../core/lib/pageKind.ts';
import { resolveMediaPath } from '../../../core/lib/serverAddress.ts';
import { useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { useClipTurns } from './useClipTurns.ts';

/** A sponsor's clip beside the driver's card, now and then or when the operator wants it. */
export function SponsorVideo({ show }: { show: boolean }) {
  const settings = useSceneValue(({ driverCard }) => driverCard.sponsorVideo, equal);
  const [failed, setFailed] = useState<readonly string[]>([]);
  const { turn, end } = useClipTurns({
    clips: settings?.clips.filter(({ url }) => !failed.includes(url)) ?? [],
    enabled: show && settings?.enabled === true && !motionReduced(),
    intervalSec: settings?.intervalSec ?? 0,
    fire: settings?.fire ?? 0,
  });
  if (!turn) return null;
  const { url } = turn.clip;
  return (
    <video
      key={turn.id}
      className="driver-clip"
      src={resolveMediaPath(url)}
      muted
      autoPlay
      playsInline
      preload="metadata"
      onEnded={end}
      onError={() => {
        // It stays out of the turns while the page lives.
        setFailed((before) => [...before, url]);
        end();
      }}
    />
  );
}

import { type ReactNode, useEffect, useRef } from 'react';
import { resolveMediaPath } from '../../../../core/server/serverAddress.ts';
import type { WipeState } from './flagSequence.ts';
import type { PylonStateWipeVideos } from './usePylonStateWipeVideos.ts';
import { takeoverStateKeys } from './wipeKinds.ts';

interface Props {
  state: WipeState | null;
  videos: PylonStateWipeVideos['videos'];
  onFail: (url: string) => void;
  /** Stand there while no video plays. */
  children: ReactNode;
}

/** The operator's own video of a moment of the race, in place of the rows. */
export function PylonVideoWipe({ state, videos, onFail, children }: Props) {
  // The video of a caution tells nothing of a red flag.
  const url = state && !state.red && videos?.[takeoverStateKeys[state.kind]]?.url;
  if (!state || !url) return children;
  return (
    <div className={`pylon-video-wipe ${state.phase}`} data-kind={state.kind}>
      <WipeVideo key={url} url={url} isEntering={state.phase === 'enter'} onFail={onFail} />
    </div>
  );
}

interface VideoProps {
  url: string;
  isEntering: boolean;
  onFail: Props['onFail'];
}

function WipeVideo({ url, isEntering, onFail }: VideoProps) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    if (!isEntering || !video.current) return;
    video.current.currentTime = 0;
    // The browser may refuse; then the first picture stands.
    video.current.play().catch(() => {});
  }, [isEntering]);
  return (
    <video
      ref={video}
      src={resolveMediaPath(url)}
      muted
      autoPlay
      playsInline
      preload="metadata"
      onError={() => onFail(url)}
    />
  );
}

/*
 * Plays one video and reports how it went. It is done when it ends, when it fails after some of it
 * has played, or when the guard timer runs out; it is missing only if it fails at time 0, so that
 * the caller can put something else in its place.
 */
import { motion, type Transition } from 'motion/react';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';

/** A video that hasn't begun by then would come after its moment. */
const START_MS = 1500;
const LATE_END_MS = 400;

const hidden = { opacity: 0, scale: 1.02 };
const move: Transition = { duration: 0.3, ease: [0.16, 1, 0.3, 1] };

interface Props {
  item: MediaItem;
  onDone: () => void;
  /** It can't even begin. */
  onMissing: () => void;
}

/** A video of the operator's own. One that can't play, or gets stuck, leaves the picture. */
export function StingClip({ item, onDone, onMissing }: Props) {
  const scene = useSceneMotion();
  const guard = useRef<ReturnType<typeof setTimeout>>(undefined);
  // One timer serves both phases, and each call replaces the one before: first 1500 ms to begin,
  // then, from playing, what is left plus 400 ms. A 10 s video that resumes at 4 s gets 6400 ms.
  const endWithin = (ms: number) => {
    clearTimeout(guard.current);
    // A length that isn't known sets no timer; the end then rests on the video's own events.
    if (Number.isFinite(ms)) guard.current = setTimeout(onDone, ms);
  };
  const awaitStart = useEffectEvent(() => endWithin(START_MS));
  useEffect(() => {
    awaitStart();
    return () => clearTimeout(guard.current);
  }, []);
  return (
    <motion.div
      className="st st-custom"
      initial={hidden}
      animate={{ opacity: 1, scale: 1 }}
      exit={hidden}
      transition={scene.transition(move)}
    >
      <video
        className="st-video"
        src={resolveMediaPath(item.mediaUrl ?? '')}
        style={{ objectFit: item.fit }}
        autoPlay
        muted
        playsInline
        preload="metadata"
        onPlaying={({ currentTarget: { duration, currentTime } }) =>
          endWithin((duration - currentTime) * 1000 + LATE_END_MS)
        }
        onEnded={onDone}
        onError={({ currentTarget }) => (currentTarget.currentTime > 0 ? onDone() : onMissing())}
      />
    </motion.div>
  );
}

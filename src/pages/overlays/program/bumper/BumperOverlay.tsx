import { AnimatePresence, motion, type Transition } from 'motion/react';
import { type MediaItem, mediaItem } from '#common/domain/scene/media/item.ts';
import { read } from '#common/domain/scene/section.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { isOnAirPage } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { AdCard } from './AdCard.tsx';
import { AdMedia } from './AdMedia.tsx';
import { isFrameTemplate } from './bumperFrameGeometry.ts';
import { useAdPlay } from './useAdPlay.ts';
import '../../../core/texts/graphics/graphicsTexts.ts';
import './bumperTexts.ts';
import './bumper.css';

const sample: MediaItem = read(mediaItem, {
  id: '__preview',
  name: 'Sample',
  kind: 'card',
  template: 'sponsor-race-moment',
  tagline: 'YOUR BRAND HERE',
});

const move: Transition = { duration: 0.4, ease: [0.22, 1, 0.36, 1] };

/** Plays the adverts that the operator fires: one, or a break of several. */
export function BumperOverlay({ isOnAir = isOnAirPage() }: { isOnAir?: boolean }) {
  const scene = useSceneMotion();
  const isForced = useForcedShow();
  const { step, next } = useAdPlay(isOnAir);
  const shown = step?.item
    ? { key: step.key, item: step.item, single: step.single, onDone: next }
    : isForced && !step
      ? { key: sample.id, item: sample, single: true, onDone: () => {} }
      : null;
  useReportShowing('bumper', shown !== null);
  return (
    <div className="bmp-wrap">
      <AnimatePresence>
        {shown && (
          <motion.div
            key={shown.key}
            className="bmp"
            {...(isFrame(shown.item) ? fade : zoom)}
            transition={scene.transition(move)}
          >
            {shown.item.kind === 'media' && shown.item.mediaUrl ? (
              <AdMedia
                item={shown.item}
                url={shown.item.mediaUrl}
                single={shown.single}
                onDone={shown.onDone}
              />
            ) : (
              <AdCard item={shown.item} />
            )}
          </motion.div>
        )}
      </AnimatePresence>
    </div>
  );
}

const zoom = {
  initial: { opacity: 0, scale: 1.04 },
  animate: { opacity: 1, scale: 1 },
  exit: { opacity: 0, scale: 0.99 },
};
/** The race in its windows stands still. */
const fade = { initial: { opacity: 0 }, animate: { opacity: 1 }, exit: { opacity: 0 } };

function isFrame({ kind, template }: MediaItem): boolean {
  return kind === 'card' && isFrameTemplate(template);
}

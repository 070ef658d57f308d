import { AnimatePresence, motion, type Transition } from 'motion/react';
import { useState } from 'react';
import { type MediaItem, mediaItem } from '#common/domain/scene/media/item.ts';
import { read } from '#common/domain/scene/section.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { isOnAirPage } from '../../../core/page/pageKind.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { AdCard } from './AdCard.tsx';
import { AdMedia, MediaAhead } from './AdMedia.tsx';
import { isFrameTemplate } from './bumperFrameGeometry.ts';
import { type EndAdvert, useAdPlay } from './useAdPlay.ts';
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
      <AnimatePresence>{shown && <Advert {...shown} key={shown.key} />}</AnimatePresence>
      {step?.following?.kind === 'media' && <MediaAhead url={step.following.mediaUrl} />}
    </div>
  );
}

interface AdvertProps {
  item: MediaItem;
  single: boolean;
  onDone: EndAdvert;
}

/** A file comes in with its first picture: until then viewers see the race, not a black screen. */
function Advert({ item, single, onDone }: AdvertProps) {
  const scene = useSceneMotion();
  const url = item.kind === 'media' ? item.mediaUrl : undefined;
  const [isLoaded, setLoaded] = useState(false);
  const { hidden, shown, gone } = isFrame(item) ? fade : zoom;
  return (
    <motion.div
      className="bmp"
      initial={hidden}
      animate={url && !isLoaded ? hidden : shown}
      exit={gone}
      transition={scene.transition(move)}
    >
      {url ? (
        <AdMedia {...{ item, url, single, onDone }} onLoaded={() => setLoaded(true)} />
      ) : (
        <AdCard item={item} />
      )}
    </motion.div>
  );
}

const zoom = {
  hidden: { opacity: 0, scale: 1.04 },
  shown: { opacity: 1, scale: 1 },
  gone: { opacity: 0, scale: 0.99 },
};
/** The race in its windows stands still. */
const fade = { hidden: { opacity: 0 }, shown: { opacity: 1 }, gone: { opacity: 0 } };

function isFrame({ kind, template }: MediaItem): boolean {
  return kind === 'card' && isFrameTemplate(template);
}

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
import { bumperWindows, isFrameTemplate } from './bumperFrameGeometry.ts';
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

const MOVE_MS = 400;
const move: Transition = { duration: MOVE_MS / 1000, ease: [0.22, 1, 0.36, 1] };

interface ShownAdvert {
  key: string;
  item: MediaItem;
  single: boolean;
  onDone: EndAdvert;
}

/** Plays the adverts that the operator fires: one, or a break of several. */
export function BumperOverlay({ isOnAir = isOnAirPage() }: { isOnAir?: boolean }) {
  const isForced = useForcedShow();
  const { step, next } = useAdPlay(isOnAir);
  const shown: ShownAdvert | null = step?.item
    ? { key: step.key, item: step.item, single: step.single, onDone: next }
    : isForced && !step
      ? { key: sample.id, item: sample, single: true, onDone: () => {} }
      : null;

  /** What viewers see: an advert stays until the next one has its first picture, or the race would show between them. */
  const [seen, setSeen] = useState<ShownAdvert | null>(null);
  const [loaded, setLoaded] = useState<string | null>(null);
  const isReady = shown ? !fileOf(shown.item) || loaded === shown.key : !step;
  if (isReady && seen?.key !== shown?.key) setSeen(shown);
  // The other graphics stay for a file that never comes.
  useReportShowing('bumper', seen !== null, [], seen !== null && hasWindows(seen.item));
  const adverts = [seen?.key === shown?.key ? null : seen, shown].filter((advert) => advert !== null);
  return (
    <div className="bmp-wrap">
      <AnimatePresence custom={shown !== null && !isFrame(shown.item)}>
        {adverts.map((advert) => (
          <Advert
            key={advert.key}
            advert={advert}
            isSeen={advert.key === seen?.key}
            onLoaded={() => setLoaded(advert.key)}
          />
        ))}
      </AnimatePresence>
      {step?.following?.kind === 'media' && <MediaAhead url={step.following.mediaUrl} />}
    </div>
  );
}

interface AdvertProps {
  advert: ShownAdvert;
  /** A file comes in with its first picture, not as a black screen before. */
  isSeen: boolean;
  onLoaded: () => void;
}

function Advert({ advert: { item, single, onDone }, isSeen, onLoaded }: AdvertProps) {
  const scene = useSceneMotion();
  const url = fileOf(item);
  const { hidden, gone } = isFrame(item) ? fade : zoom;
  return (
    <motion.div
      className="bmp"
      variants={{
        hidden,
        shown: { opacity: 1, scale: 1 },
        // One that covers it comes in over it.
        gone: (isCovered: boolean) =>
          isCovered ? { opacity: 0, transition: { delay: scene.ms(MOVE_MS) / 1000, duration: 0 } } : gone,
      }}
      initial="hidden"
      animate={isSeen ? 'shown' : 'hidden'}
      exit="gone"
      transition={scene.transition(move)}
    >
      {url ? <AdMedia {...{ item, url, single, onDone, onLoaded }} /> : <AdCard item={item} />}
    </motion.div>
  );
}

const zoom = { hidden: { opacity: 0, scale: 1.04 }, gone: { opacity: 0, scale: 0.99 } };
/** The race in its windows stands still. */
const fade = { hidden: { opacity: 0 }, gone: { opacity: 0 } };

function fileOf({ kind, mediaUrl }: MediaItem): string | undefined {
  return kind === 'media' ? mediaUrl : undefined;
}

function isFrame({ kind, template }: MediaItem): boolean {
  return kind === 'card' && isFrameTemplate(template);
}

/** A split advert fills the picture as a card does. */
function hasWindows(item: MediaItem): boolean {
  return isFrame(item) && bumperWindows(item).length > 0;
}

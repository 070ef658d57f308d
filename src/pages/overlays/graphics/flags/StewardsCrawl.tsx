import './stewardsCrawl.css';
import './flagTexts.ts';
import { AnimatePresence, motion } from 'motion/react';
import { use, useLayoutEffect, useRef } from 'react';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext, UnseenContext } from '../../../core/frame/frameContexts.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';

const sample = 'STEWARDS · CAR #7 UNDER INVESTIGATION — TURN 4 INCIDENT, LAP 18';

/** What race control has to say, along the foot of the picture. */
export function StewardsCrawl() {
  const t = useTranslate();
  const scene = useSceneMotion();
  const forced = useForcedShow();
  const announcement = useTopic('session', (session) => session.announcement) || null;
  const text = forced ? sample : announcement;
  const reduced = motionReduced();
  const transition = scene.transition({
    type: 'spring',
    stiffness: 320,
    damping: 30,
    opacity: { duration: 0.25, ease: 'easeOut' },
  } as const);
  // Words that end behind a takeover must not be seen leaving when it ends with them.
  const exit = use(UnseenContext) ? { opacity: 0, transition: { duration: 0 } } : { opacity: 0 };
  useCoverReport('stewards', use(FrameRootContext), text !== null);
  return (
    <AnimatePresence>
      {text !== null && (
        // It stands in its place from the beginning, so that what lies there gives way at once.
        <motion.div className="stewards" role="status" exit={exit} transition={transition}>
          <motion.div
            className="air-solid"
            initial={reduced ? { opacity: 0 } : { opacity: 0, y: 70 }}
            animate={reduced ? { opacity: 1 } : { opacity: 1, y: 0 }}
            transition={transition}
          >
            <span className="air-say">{t('overlay.stewards.tag')}</span>
            <div>
              <RunningText key={text} text={text} />
            </div>
          </motion.div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Slow enough to read along. */
const PX_PER_SEC = 110;
/** It stands still first, or the eye would come too late for its beginning. */
const REST_MS = 2000;

/** Can be read from the first moment: it sets off with as much in sight as there is room for. */
function RunningText({ text }: { text: string }) {
  const element = useRef<HTMLParagraphElement>(null);
  useLayoutEffect(() => {
    const line = element.current;
    const room = line?.parentElement?.clientWidth ?? 0;
    if (!line || motionReduced()) return;
    const width = line.offsetWidth;
    const at = (x: number) => ({ transform: `translateX(${x}px)` });
    const start = Math.max(0, room - width);
    const first = ((start + width) / PX_PER_SEC) * 1000;
    const runs = [
      line.animate([at(start), at(-width)], { delay: REST_MS, duration: first, fill: 'backwards' }),
      line.animate([at(room), at(-width)], {
        delay: REST_MS + first,
        duration: ((room + width) / PX_PER_SEC) * 1000,
        iterations: Number.POSITIVE_INFINITY,
      }),
    ];
    return () => {
      for (const run of runs) run.cancel();
    };
  }, []);
  return <p ref={element}>{text}</p>;
}

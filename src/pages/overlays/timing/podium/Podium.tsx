/*
 * Draws the podium overlay, and chooses between two drawings of it. The view from usePodiumView
 * settles visibility, groups and texts in one place; the components here only lay them out. The
 * common board cuts the classes into pages and turns them by a timer, while a drawing that belongs
 * to the theme steps through the classes one at a time. Both go by the scene's cycle time.
 * AnimatePresence keeps a graphic that is no longer wanted mounted until its exit animation has
 * ended.
 */
import './podium.css';
import '../../kit/ferro/ferro.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion, type Transition } from 'motion/react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { FerroLamps } from '../../kit/ferro/FerroLamps.tsx';
import { TakeoverBoard } from '../../kit/TakeoverBoard.tsx';
import { PodiumClassBlock } from './PodiumClassBlock.tsx';
import { podiumLooks } from './podiumLooks.ts';
import { arrangementOf, podiumPages, useCycledPage } from './podiumPages.ts';
import { type PodiumView, usePodiumView } from './usePodiumView.ts';

/** The first three of every class. */
export function Podium() {
  useSceneClass('podium-scene');
  const view = usePodiumView();
  const look = podiumLooks[useOverlayThemeId('podium')];
  useReportShowing('podium', view.visible);
  // A theme without an entry in podiumLooks gives undefined and gets the board. So does a session
  // that best laps decide, because those drawings are of races, and so does an empty list, for
  // which the board has a waiting text.
  const hasLook = look !== undefined && !view.byBest && view.groups.length > 0;
  return (
    <AnimatePresence>
      {view.visible &&
        (hasLook ? (
          <PodiumLook key="look" view={view} load={look} />
        ) : (
          <PodiumBoard key="board" view={view} />
        ))}
    </AnimatePresence>
  );
}

function PodiumBoard({ view }: { view: PodiumView }) {
  const t = useTranslate();
  const { classMode, cycleMs } = useSceneValue((config) => config.podium);
  const pages = podiumPages(view.groups, classMode);
  // This counts pages, not classes: five classes in 'grid' mode make two pages of 3 and 2, and
  // page goes 0, 1, 0.
  const page = useCycledPage(pages.length, cycleMs);
  // Without groups there are no pages, so pages[0] is undefined. The empty list then brings up the
  // waiting text, as when the board is forced before there are results.
  const groups = pages[page] ?? [];
  // Taken from the page in view and not from all classes, so five classes in 'grid' mode stand as
  // a trio first and as a pair after that. The blocks below are keyed by page, and mode="wait"
  // lets the old page fade out before the next one mounts.
  const arrangement = arrangementOf(groups.length, classMode);
  return (
    <TakeoverBoard title={view.title} detail={view.detail}>
      {groups.length === 0 && <p className="pd-waiting">{t('overlay.waiting.results')}</p>}
      <AnimatePresence mode="wait">
        <motion.div
          key={page}
          className="pd-blocks"
          data-arrangement={arrangement}
          exit={{ opacity: 0 }}
          transition={{ duration: 0.2 }}
        >
          {groups.map((group) => (
            <PodiumClassBlock
              key={group.classId}
              group={group}
              arrangement={arrangement}
              hasHeading={view.groups.length > 1}
              resultOf={(index) => view.resultOf(group, index)}
            />
          ))}
        </motion.div>
      </AnimatePresence>
      <FastestLap {...view} />
      {pages.length > 1 && (
        <div className="pd-dots">
          {pages.map((_, index) => (
            <i key={index} data-on={index === page ? '' : undefined} />
          ))}
        </div>
      )}
    </TakeoverBoard>
  );
}

/** Px that the other words and the dots of the pages leave in any font. */
const FASTEST_NAME_W = 880;

function FastestLap({ fastest, timeDecimals }: Pick<PodiumView, 'fastest' | 'timeDecimals'>) {
  const t = useTranslate();
  const nameOf = useOverlayName('podium');
  const scene = useSceneMotion();
  const isFerro = useOverlayThemeId('podium') === 'ferro-signal';
  // There is nothing to say when no car holds the lap or when best laps decide the session. The
  // return stands below the hooks because React needs the same hooks in each render.
  if (!fastest) return null;
  return (
    <motion.p
      className={isFerro ? 'air-head pd-fastest ferro-lt' : 'air-head pd-fastest'}
      data-tone="purple"
      initial={motionReduced() ? { opacity: 0 } : { opacity: 0, y: 14 }}
      animate={{ opacity: 1, y: 0 }}
      transition={scene.transition<Transition>({ duration: 0.5, delay: scene.stagger(1) })}
    >
      {isFerro ? <FerroLamps tone="purple" /> : <i className="pd-gem" />}
      <span className="air-say">{t('overlay.fastestLap.title')}</span>
      <b className="air-big">#{fastest.car.carNumber}</b>
      <FittedText text={nameOf(fastest.car)} room={FASTEST_NAME_W} size={26} className="" />
      <b className="air-big" data-slot="lapTime">
        {formatLapTime(fastest.timeSec, timeDecimals)}
      </b>
    </motion.p>
  );
}

/** The drawing of a league of its own: one class after the other. */
function PodiumLook({ view, load }: { view: PodiumView; load: (typeof podiumLooks)[string] }) {
  const isForced = useForcedShow();
  const cycleMs = useSceneValue((config) => config.podium.cycleMs);
  const rounds = useSceneValue((config) => config.leagueSchedule.rounds);
  // selectRace builds a new object at each call, so a deep comparison is needed to see that the
  // two values have not changed.
  const session = useTopic('session', selectRace, equal);
  const page = useCycledPage(view.groups.length, cycleMs);
  // One page for each class, so the page is also the index of the group. It falls back to 0 when
  // the number of classes changes, which keeps it inside the list; an empty list gives undefined
  // and draws nothing.
  const group = view.groups[page];
  // React would mount the drawing anew if its component type changed between renders. The loader
  // is one function out of podiumLooks and stays the same for a theme.
  const Look = lazyPage(load);
  // The completed race distance stands for his laps only in the live race and if he leads overall.
  // A class winner in position 9 may have driven fewer laps, so his own lapsCompleted counts, as
  // it does when the distance is 0 or not known.
  const winner = group?.cars[0];
  return (
    group &&
    winner && (
      <Look
        group={group}
        isMultiClass={view.groups.length > 1}
        round={roundForTrack(rounds, session?.trackId ?? 0)?.round ?? null}
        isLive={view.isLive}
        lapsDone={
          (view.isLive && winner.position === 1 && session?.raceDistanceCompleted) || winner.lapsCompleted
        }
        gridPlace={view.gridPlaceOf(winner)}
        resultOf={(index) => view.resultOf(group, index)}
        isForced={isForced}
      />
    )
  );
}

/**
 * Leaves out the rest of the session, so that its other changes play no part in the comparison.
 */
function selectRace({ trackId, raceDistanceCompleted }: SessionPayload) {
  return { trackId, raceDistanceCompleted };
}

/*
 * Shows red lamps that fill up one by one and a green panel after them. `useStartRace` gathers
 * flag, light, session and leader's laps into one record, and `useStartPanel` feeds it to
 * `stepStart`, which decides on the panel. Between two pieces of news, timers change the same
 * state: one adds lamps, two others take the panel away. `GreenLight` draws what comes out, or a
 * green panel while the show is forced.
 */
import './greenLight.css';
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { use, useEffect, useState } from 'react';
import { leaderLapsDone } from '#common/race/laps.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { beforeStart, LAMPS, type StartPanel, type StartRace, stepStart } from './startLights.ts';

const GREEN_MS = 3500;
/** The row of lamps is as wide. */
const TITLE_PX = 436;
/** Lamps without any news go out after this time. */
const LIGHTS_MS = 20_000;
/**
 * Lamp numbers from 0, so `lamp < lit` with 3 lit marks lamps 0, 1 and 2.
 */
const lamps = Array.from({ length: LAMPS }, (_, lamp) => lamp);

/** The start of a race: red lamps one by one, then green. */
export function GreenLight() {
  const t = useTranslate();
  const scene = useSceneMotion();
  const forced = useForcedShow();
  const live = useStartPanel(useStartRace());
  // The live panel keeps running underneath and is back as soon as the show is no longer forced.
  const panel: StartPanel = forced ? { kind: 'green' } : live;
  // A green panel has no count of its own: all its lamps are lit.
  const lit = panel.kind === 'lights' ? panel.lit : LAMPS;
  const reduced = motionReduced();

  useCoverReport('green-light', use(FrameRootContext), panel.kind !== 'off');
  return (
    <AnimatePresence>
      {panel.kind !== 'off' && (
        <motion.div
          key="start"
          className="air-card air-solid start-lights"
          data-state={panel.kind}
          data-slot="card"
          role="status"
          initial={reduced ? { opacity: 0 } : { opacity: 0, scale: 0.9 }}
          animate={reduced ? { opacity: 1 } : { opacity: 1, scale: 1 }}
          exit={reduced ? { opacity: 0 } : { opacity: 0, scale: 1.04 }}
          transition={scene.transition({ duration: 0.4, ease: [0.16, 1, 0.3, 1] })}
        >
          <FittedText
            text={t(panel.kind === 'green' ? 'overlay.flags.green' : 'overlay.session.raceStart')}
            room={TITLE_PX}
            size={42}
            className="air-say"
            slot="headerTitle"
          />
          <div>
            {lamps.map((lamp) => (
              <i key={lamp} className={lamp < lit ? 'is-lit' : undefined} data-slot="lamp" />
            ))}
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Null until the session, its flag and its cars are known. */
function useStartRace(): StartRace | null {
  const live = useTopic('liveData', ({ flag, startLight }) => ({ flag, light: startLight }), equal);
  const session = useTopic(
    'session',
    (payload) => ({
      identity: [
        payload.seriesId,
        payload.trackName,
        payload.sessionKind,
        // Two races of one event are told apart by it.
        epochSessionKey(payload),
      ].join('|'),
      kind: payload.sessionKind,
      phase: payload.racePhase,
      standingStart: payload.standingStart,
      sessionLapsTotal: payload.sessionLapsTotal,
      sessionLapsRemaining: payload.sessionLapsRemaining,
    }),
    equal,
  );
  // Undefined means no standings yet, null means standings without a car in first place. Only the
  // first holds back the whole record.
  const leaderLaps = useTopic(
    'standings',
    ({ cars }) => cars.find(({ position }) => position === 1)?.lapsCompleted ?? null,
  );
  if (!live || !session || leaderLaps === undefined) return null;
  const leader = leaderLaps === null ? null : { lapsCompleted: leaderLaps };
  return { ...session, ...live, lapsDone: leaderLapsDone(session, leader) };
}

function useStartPanel(race: StartRace | null): StartPanel {
  const timers = usePausableTimers();
  const [state, setState] = useState(beforeStart);
  const next = race ? stepStart(state, race) : state;
  // Set while rendering, so React renders again at once. The comparison ends this: `stepStart` has
  // to settle on an equal state for the same race, or the renders would go on without end. Without
  // a race the state stays as it is.
  if (!equal(next, state)) setState(next);

  const { panel, light } = next;
  const isLights = panel.kind === 'lights';
  const lit = isLights ? panel.lit : null;
  const isFull = isLights && panel.lit >= panel.cap;
  const stepMs = isLights ? panel.stepMs : 0;
  // Works on the state at the moment the timer fires, not on that of the render that set it. Only
  // the panel changes; the rest, such as `light`, is kept for the next `stepStart`.
  function show(change: (panel: StartPanel) => StartPanel) {
    setState((before) => ({ ...before, panel: change(before.panel) }));
  }
  // Lamps follow the simulator, so they don't stand still while the overlay is held.
  useEffect(() => {
    // Each new lamp changes `lit`, which runs the effect again for the next one. With 2 lit and a
    // cap of 5, three timers follow one another, and at 5 none is set.
    if (lit === null || isFull) return;
    // Leaves the panel alone if it has turned green or gone out in the meantime.
    const more = (now: StartPanel) => (now.kind === 'lights' ? { ...now, lit: now.lit + 1 } : now);
    const timer = setTimeout(() => show(more), stepMs);
    return () => clearTimeout(timer);
  }, [lit, isFull, stepMs]);
  // Counts from the last change of `light`; lamps that are added don't prolong it.
  useEffect(() => {
    if (!isLights) return;
    const timer = setTimeout(() => show(() => beforeStart.panel), LIGHTS_MS);
    return () => clearTimeout(timer);
  }, [isLights, light]);
  // Depends on the kind and not on the panel object, so further news during green doesn't start
  // the time anew. Unlike the lamps, it runs on the pausable timers.
  useEffect(() => {
    if (panel.kind !== 'green') return;
    const timer = timers.setTimeout(() => show(() => beforeStart.panel), GREEN_MS);
    return () => timers.clearTimeout(timer);
  }, [panel.kind, timers]);
  return panel;
}

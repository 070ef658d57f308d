/*
 * Works out which phase each element of the graphic's sequence is in and hands the result down
 * through SequenceContext. usePlan turns the sequence into a timetable; useStart, or the preview
 * for editors, gives the moment it counts from. The distance from that moment to the clock yields
 * both the phases and the next boundary. A timer set for that boundary raises `turn`, which reads
 * the clock again, so the provider renders when something changes and not on each frame.
 */
import { use, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { sequenceDefaults } from '#common/document/format/defaults.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { elementTimes, planSequenceSteps, type SequencePlan } from '#common/document/sequence.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { usePausableClock } from '../../../core/timers/usePausableClock.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { MotionSwitchContext, SequenceContext, TriggerStateContext } from '../contexts.ts';
import { RevealHiddenContext } from '../RevealHiddenContext.ts';
import type { SurroundingProps } from '../surroundings.ts';
import { sequencePreview } from './sequencePreview.ts';
import { nextSequenceBoundary, sequenceStates } from './sequenceStates.ts';

/** Viewers see no more than one change a frame. */
const FRAME_MS = 16;

/** Shows parts of the graphic one after another. */
export function SequenceProvider({ def, children }: SurroundingProps) {
  const plan = usePlan(def);
  const clock = usePausableClock();
  const ownStart = useStart(def, clock);
  const previewStart = useSyncExternalStore(sequencePreview.subscribe, sequencePreview.startedAt);
  const isEdited = use(RevealHiddenContext);
  const start = isEdited ? previewStart : ownStart;
  // Must be the clock that stamped `start`: the preview stamps with Date.now, useStart with the
  // pausable clock. A difference between the two would mean nothing.
  const now = isEdited ? Date.now : clock;

  const timers = usePausableTimers();
  const [turn, setTurn] = useState(0);
  // Each turn looks at the clock again.
  const elapsedMs = useMemo(
    () => (start === null ? null : Math.max(0, now() - start)),
    [start, now, plan, turn],
  );
  useEffect(() => {
    const next = elapsedMs === null ? null : nextSequenceBoundary(plan, elapsedMs);
    if (next === null || start === null) return;
    // The extra millisecond lands just past the boundary: with start 1000, clock 1150 and boundary
    // 400, it waits 251 ms and looks again at 401. An overdue boundary still waits one frame.
    const timer = timers.setTimeout(
      () => setTurn((turns) => turns + 1),
      Math.max(FRAME_MS, next + start - now() + 1),
    );
    return () => timers.clearTimeout(timer);
  }, [plan, start, now, elapsedMs, timers]);

  const value = useMemo(() => {
    if (isEdited && elapsedMs === null) return null;
    const phases = elapsedMs === null ? new Map() : sequenceStates(plan, elapsedMs);
    return { phases, targeted: plan.targeted };
  }, [plan, elapsedMs, isEdited]);
  return <SequenceContext value={value}>{children}</SequenceContext>;
}

function usePlan({ sequence, elements, groups }: GraphicDoc): SequencePlan {
  const moves = use(MotionSwitchContext);
  const { duration } = useMotionFeel();
  return useMemo(() => {
    const timesOf = elementTimes(elements);
    // Without motion every entrance and exit lasts 0 ms; at a duration of 1.5, an entrance of 400
    // ms is planned as 600.
    const pace = moves ? duration : 0;
    const times = (id: string) => {
      const { enterMs, exitMs } = timesOf(id);
      return { enterMs: enterMs * pace, exitMs: exitMs * pace };
    };
    return planSequenceSteps(sequence, times, new Set(elements.map(({ id }) => id)), groups ?? []);
  }, [sequence, elements, groups, moves, duration]);
}

/** When it began; each new fire of its trigger begins it anew. Null while it waits for the first one. */
function useStart({ sequence }: GraphicDoc, clock: () => number): number | null {
  const { startOn = sequenceDefaults.startOn } = sequence ?? {};
  const fires = use(TriggerStateContext);
  const firedAt = startOn === 'show' ? null : (fires?.[startOn.trigger]?.instances.at(-1)?.firedAt ?? null);
  const [run, setRun] = useState(() => ({
    firedAt,
    start: startOn === 'show' || firedAt !== null ? clock() : null,
  }));
  // Once the fires have expired `firedAt` is null and the run goes on from its old start. The
  // comparison also ends the render that setRun asks for below; without it React would render
  // without end.
  if (firedAt === null || firedAt === run.firedAt) return run.start;
  const next = { firedAt, start: clock() };
  setRun(next);
  return next.start;
}

// When the board of the cars that stayed out comes up by itself.
import { useEffect, useRef, useState } from 'react';
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import type { PitCycleSettings } from '#common/domain/scene/strategy.ts';
import type { TimerId } from '../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../core/timers/usePausableTimers.ts';

type Actions = PitCycleSettings['actions'];

const MIN_HOLD_SEC = 3;

/** Whether it is time for the board; `greenLaps` since the run of stops has closed, null under caution. */
export function stayedOutDue(
  { stayedOutWhen, stayedOutAfterLaps }: Pick<Actions, 'stayedOutWhen' | 'stayedOutAfterLaps'>,
  greenLaps: number | null | undefined,
): boolean {
  if (stayedOutWhen === 'close') return true;
  if (typeof greenLaps !== 'number') return false;
  return stayedOutWhen === 'restart' || greenLaps >= Math.max(1, stayedOutAfterLaps);
}

/** What was seen last. */
export interface RevealMemory {
  id: string | null;
  /** Number of the run of stops whose automatic board is used up. */
  used: number | null;
  moment: string;
}

/** `showing` null: as it is. The first step shows nothing, or a page that opens late would tell old news. */
export function stepStayedOutReveal(
  before: RevealMemory | null,
  pitCycle: PitCycleView | null,
  actions: Actions,
): { memory: RevealMemory; showing: boolean | null } {
  const id = revealId(pitCycle, actions);
  const moment = pitCycle ? `${pitCycle.seq}:${pitCycle.state}:${pitCycle.greenLaps}` : '';
  const memory = { id, moment, used: pitCycle ? (before?.used ?? null) : null };
  const isAuto = id !== null && !pitCycle?.manual;
  const wasUsed = memory.used === pitCycle?.seq;
  if (pitCycle && isDue(pitCycle, actions)) memory.used = pitCycle.seq;
  if (!before) return { memory, showing: null };
  if (id === null) return { memory, showing: false };
  if (id === before.id) return { memory, showing: null };
  // Due because of the race, not because a setting was changed.
  const isNews = moment !== before.moment && !wasUsed;
  return { memory, showing: !isAuto || isNews ? true : null };
}

/** `pitCycle` undefined: the session isn't known yet. */
export function useStayedOutReveal(pitCycle: PitCycleView | null | undefined, actions: Actions): boolean {
  const timers = usePausableTimers();
  const [showing, setShowing] = useState(false);
  const memory = useRef<RevealMemory | null>(null);
  const end = useRef<TimerId>(undefined);
  useEffect(() => {
    if (pitCycle === undefined) return;
    const step = stepStayedOutReveal(memory.current, pitCycle, actions);
    memory.current = step.memory;
    if (step.showing === null) return;
    timers.clearTimeout(end.current);
    setShowing(step.showing);
    if (!step.showing) return;
    const holdSec = Math.max(MIN_HOLD_SEC, actions.stayedOutHoldSec);
    end.current = timers.setTimeout(() => setShowing(false), holdSec * 1000);
  }, [pitCycle, actions, timers]);
  useEffect(() => () => timers.clearTimeout(end.current), [timers]);
  return showing && revealId(pitCycle ?? null, actions) !== null;
}

function isDue({ state, cancelled, greenLaps }: PitCycleView, actions: Actions): boolean {
  return state === 'closed' && !cancelled && stayedOutDue(actions, greenLaps);
}

/** Null while there is no board to show. */
function revealId(pitCycle: PitCycleView | null, actions: Actions): string | null {
  if (!pitCycle) return null;
  if (pitCycle.manual) return `${pitCycle.seq}:manual`;
  return actions.onClose !== 'none' && isDue(pitCycle, actions) ? `${pitCycle.seq}:auto` : null;
}

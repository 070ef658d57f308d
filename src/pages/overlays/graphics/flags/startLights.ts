// The lamps over the start line: they light up one after another, go green once a race, and stay dark for restarts.
import type { RacePhase, SessionKind, SimFlag, StartLight } from '#common/domain/enums.ts';
import { isBeforeStart, isFlagOut, isRacing } from '#common/race/raceStates.ts';

export const LAMPS = 5;
/** From lamp to lamp. */
export const READY_STEP_MS = 900;
export const SET_STEP_MS = 150;

export type StartPanel =
  | { readonly kind: 'off' | 'green' }
  | { readonly kind: 'lights'; readonly lit: number; readonly cap: number; readonly stepMs: number };

export interface StartRace {
  /** Names one running of one race. */
  readonly identity: string;
  readonly kind: SessionKind;
  readonly phase: RacePhase;
  readonly standingStart: boolean;
  /** Laps that the leader has behind him. */
  readonly lapsDone: number | null;
  readonly flag: SimFlag;
  readonly light: StartLight;
}

export interface StartState {
  readonly identity: string | null;
  readonly flag: SimFlag | null;
  readonly light: StartLight;
  readonly hasStarted: boolean;
  readonly panel: StartPanel;
}

export const beforeStart: StartState = {
  identity: null,
  flag: null,
  light: 'none',
  hasStarted: false,
  panel: { kind: 'off' },
};

export function stepStart(before: StartState, race: StartRace): StartState {
  const { identity, phase, light } = race;
  const last = identity === before.identity ? before : beforeStart;
  const hasStarted = last.hasStarted || hasLeftStart(race);
  // Held ready for the leader, the green flag isn't out yet.
  const flag = race.flag === 'green' && isBeforeStart(race.kind, phase) ? 'none' : race.flag;
  const next = { ...last, identity, flag, light, hasStarted };
  if (race.kind !== 'race') return { ...next, panel: beforeStart.panel };
  if (hasStarted) return next;

  const isGreen = flag === 'green' && last.flag !== null && last.flag !== 'green';
  const isNewLight = light !== last.light;
  if (isGreen || (isNewLight && light === 'go'))
    return { ...next, hasStarted: true, panel: { kind: 'green' } };
  if (isNewLight && light === 'set')
    return { ...next, panel: lights(last.panel, { cap: LAMPS, stepMs: SET_STEP_MS }) };
  if (isNewLight && light === 'ready' && race.standingStart)
    return { ...next, panel: lights(last.panel, { cap: LAMPS - 1, stepMs: READY_STEP_MS }) };
  return next;
}

/** A page that hasn't seen the start, as it opened later, takes no restart for it. */
function hasLeftStart({ kind, phase, lapsDone }: StartRace): boolean {
  if (isFlagOut(phase)) return true;
  return isRacing(kind, phase) && lapsDone !== null && lapsDone >= 1;
}

function lights(panel: StartPanel, { cap, stepMs }: { cap: number; stepMs: number }): StartPanel {
  return { kind: 'lights', lit: panel.kind === 'lights' ? panel.lit : 1, cap, stepMs };
}

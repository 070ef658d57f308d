// When a partner's takeover covers its board: by the clock, by hand, held by the operator, or after a wipe of the race. The
// clock is that of the day, so that all pages of a show play the same at the same time, however late they were opened.

/** Length of a play, ms. */
export const TAKEOVER_DURATION_MS = 6400;
const PLATEAU_SHARE = 0.58;
/** From here on the plate stands still; a held one stays there. */
export const TAKEOVER_PLATEAU_MS = plateauOf(TAKEOVER_DURATION_MS);
/** After a change of the flag viewers look at the race. */
export const TAKEOVER_QUIET_MS = 8000;
const RETRY_MS = 3000;
/** Browsers may call a little before the time. */
const EARLY_MS = 50;

export function plateauOf(durationMs: number): number {
  return Math.round(durationMs * PLATEAU_SHARE);
}

export type TakeoverSource = 'manual' | 'hold' | 'timer' | 'state';

export interface TakeoverTimeline {
  readonly durationMs: number;
  readonly plateauMs: number;
}

export interface TakeoverInputs {
  /** The timer may play. */
  readonly enabled: boolean;
  readonly intervalSec: number;
  /** So long after each full interval, for a timer that leaves others the first turn. */
  readonly lagSec?: number;
  /** Something else has the screen. */
  readonly suppressed: boolean;
  /** Wall clock, ms: the timer plays nothing before. */
  readonly quietUntilMs: number;
  /** Each counts up with every fire. */
  readonly fire: number;
  readonly stateFire: number;
  readonly held: boolean;
  readonly reduced: boolean;
  /** Undefined = the usual one. */
  readonly timelineFor?: (source: TakeoverSource, ticks: number) => TakeoverTimeline | undefined;
}

export interface TakeoverPlay {
  readonly active: boolean;
  /** Stands still at its plateau. */
  readonly paused: boolean;
  /** Counts all plays; 0 = none yet. */
  readonly playId: number;
  readonly source: TakeoverSource | null;
  /** Counts the plays after wipes; for all others those that were fired by hand. */
  readonly cursor: number;
  /** Counts the times at which the timer could play. */
  readonly ticks: number;
}

export const noPlay: TakeoverPlay = {
  active: false,
  paused: false,
  playId: 0,
  source: null,
  cursor: 0,
  ticks: 0,
};

export interface TakeoverSchedule {
  /** Compares with the inputs before: what has changed may start or end a play. */
  update(inputs: TakeoverInputs): void;
  /** Another session has begun. */
  reset(): void;
  stop(): void;
}

const usual: TakeoverTimeline = { durationMs: TAKEOVER_DURATION_MS, plateauMs: TAKEOVER_PLATEAU_MS };

export function createTakeoverSchedule(publish: (play: TakeoverPlay) => void): TakeoverSchedule {
  const timeouts = new Set<ReturnType<typeof setTimeout>>();
  let statePlays = 0;
  let play = noPlay;
  let inputs: TakeoverInputs | null = null;
  let timeline = usual;
  let startedAt = 0;
  let stateRuns = false;
  /** The timer wanted to play while the board was busy. */
  let missed = false;
  let retryPending = false;
  let nextTick: ReturnType<typeof setTimeout> | undefined;
  let periodMs: number | null = null;

  function show(change: Partial<TakeoverPlay>) {
    play = { ...play, ...change };
    publish(play);
  }

  function later(run: () => void, ms: number) {
    const timeout = setTimeout(() => {
      timeouts.delete(timeout);
      run();
    }, ms);
    timeouts.add(timeout);
  }

  function clear() {
    for (const timeout of timeouts) clearTimeout(timeout);
    timeouts.clear();
    retryPending = false;
  }

  function start(source: TakeoverSource) {
    clear();
    if (source !== 'state') missed = false;
    stateRuns = source === 'state';
    const { fire = 0, intervalSec = 1, timelineFor } = inputs ?? {};
    const cursor = stateRuns ? ++statePlays : fire;
    const ticks = Math.floor((Date.now() + EARLY_MS) / (intervalSec * 1000));
    timeline = timelineFor?.(source, ticks) ?? usual;
    startedAt = Date.now();
    show({ active: true, paused: false, playId: play.playId + 1, source, cursor, ticks });
    if (source === 'hold') later(() => show({ paused: true }), timeline.plateauMs);
    else later(end, timeline.durationMs);
  }

  function end() {
    show({ active: false });
    if (!stateRuns) return;
    stateRuns = false;
    if (inputs?.suppressed) missed = false;
    else if (inputs?.held) start('hold');
    else retryLater();
  }

  /** Whose turn falls into the quiet after a flag has it afterwards. A quiet without an end takes the turn away. */
  function awaitQuietsEnd({ quietUntilMs }: TakeoverInputs) {
    const leftMs = quietUntilMs - Date.now();
    if (leftMs > TAKEOVER_QUIET_MS) return;
    missed = true;
    retryLater(leftMs);
  }

  /** Plays what the timer has missed, if it may by then. */
  function retryLater(ms = RETRY_MS) {
    retryPending = true;
    later(() => {
      retryPending = false;
      const wasMissed = missed;
      missed = false;
      if (!wasMissed || periodMs === null || !inputs || inputs.suppressed) return;
      if (isQuiet(inputs)) awaitQuietsEnd(inputs);
      else start('timer');
    }, ms);
  }

  function runTimer() {
    clearTimeout(nextTick);
    if (periodMs === null) return;
    const lagMs = (inputs?.lagSec ?? 0) * 1000;
    const sinceLastMs = (Date.now() + EARLY_MS + periodMs - lagMs) % periodMs;
    nextTick = setTimeout(
      () => {
        tick();
        runTimer();
      },
      periodMs - sinceLastMs + EARLY_MS,
    );
  }

  function tick() {
    if (!inputs) return;
    if (stateRuns || inputs.suppressed || retryPending) missed = true;
    else if (isQuiet(inputs)) awaitQuietsEnd(inputs);
    // One that the operator has just fired stands for it.
    else if (!play.active) start('timer');
  }

  /** From where it stands: a plate that is still on its way in plays on to its end. */
  function release() {
    clear();
    show({ paused: false });
    const elapsed = Math.min(Date.now() - startedAt, timeline.plateauMs);
    later(() => show({ active: false }), timeline.durationMs - elapsed);
  }

  function suppress() {
    clear();
    stateRuns = false;
    missed = false;
    show({ active: false, paused: false });
  }

  return {
    update(next) {
      const before = inputs ?? { ...next, held: false };
      inputs = next;
      const { reduced, held, suppressed } = next;

      const isArmed = next.enabled && !reduced && !held;
      const nextPeriod = isArmed ? next.intervalSec * 1000 : null;
      if (nextPeriod !== periodMs) {
        periodMs = nextPeriod;
        runTimer();
      }

      if (next.fire !== before.fire && !reduced && !held && !suppressed) start('manual');

      if (held !== before.held && !reduced && !stateRuns) {
        if (!held) release();
        else if (!suppressed) start('hold');
      }

      const isStateFired = next.stateFire !== before.stateFire;
      if (suppressed && !before.suppressed) suppress();
      if (!suppressed && before.suppressed && !isStateFired) {
        if (held && !reduced) start('hold');
        else retryLater();
      }

      if (isStateFired && !reduced && !suppressed) start('state');
    },
    reset() {
      // What the operator holds up stays up between sessions.
      if (!inputs?.held) suppress();
    },
    stop() {
      clear();
      clearTimeout(nextTick);
      periodMs = null;
    },
  };
}

function isQuiet({ quietUntilMs }: TakeoverInputs): boolean {
  return Date.now() < quietUntilMs;
}

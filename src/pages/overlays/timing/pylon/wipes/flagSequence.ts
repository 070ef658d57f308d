// Turns what happens in a race into wipes over the tower: one at a time, each coming in, standing and leaving.
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import type { WipeKind } from './wipeKinds.ts';

export type WipePhase = 'enter' | 'hold' | 'exit';

export interface WipeState {
  readonly kind: WipeKind;
  readonly phase: WipePhase;
  /** Of the stage that has ended. */
  readonly n?: number;
  /** Why it plays, when it isn't the race itself. */
  readonly rehearsal?: true;
  readonly restart?: true;
  readonly manual?: true;
  /** A caution under which the race stands still. */
  readonly red?: true;
  /** Something newer has ended it early. */
  readonly cut?: true;
}

/** What the race has come to, beside its flag. */
export interface WipeCue {
  readonly kind: 'onetogreen' | 'white' | 'stage' | 'overtime';
  readonly n?: number;
}

export interface WipeInputs {
  readonly flag: SimFlag;
  readonly enabled: boolean;
  readonly reduced: boolean;
  /** A factor on the times; 0 = 1. */
  readonly speed: number;
  /** How long a caution stands, seconds; 0 = the usual time. */
  readonly holdSec: number;
  readonly variant: 'strobe' | 'redWipe' | 'plain';
  /** Absent: the flags, but not the other moments. */
  readonly kinds?: Partial<Readonly<Record<WipeKind, boolean>>>;
  readonly cue?: WipeCue | null;
  /** False until the race is known, so that nothing is played that happened before. */
  readonly ready?: boolean;
  readonly rehearse?: { readonly kind: WipeKind; readonly nonce: number } | null;
  readonly nonRace?: boolean;
  /** Count the flags that the operator has called by hand. */
  readonly manual?: { readonly yellow?: number; readonly green?: number } | null;
  /** Flags of the simulator play nothing. */
  readonly holdFlagEdges?: boolean;
  readonly suppressSimGreen?: boolean;
  /** How long a kind covers the tower, ms, where a video says so. */
  readonly dwellMs?: Partial<Readonly<Record<WipeKind, number>>>;
}

/** ms, before the operator's speed. */
const ENTER = 450;
const STROBE_ENTER = 650;
const EXIT = 500;
const CAUTION_HOLD = 900;
const GREEN_HOLD = 1700;
const CHECKERED_HOLD = 4200;
const STATE_HOLD = 2200;
/** Between a caution's end and the wipe of the restart. */
const GREEN_DELAY = 650;
/** A wipe stands at least so long. */
const SHORTEST_HOLD = 150;

type Mark = Pick<WipeState, 'rehearsal' | 'restart' | 'manual' | 'red'>;

export interface FlagSequence {
  /** Compares with the inputs before: what has changed may play. */
  update(inputs: WipeInputs): void;
  /** Another session has begun. */
  reset(): void;
  stop(): void;
}

export function createFlagSequence(publish: (wipe: WipeState | null) => void): FlagSequence {
  const timeouts = new Set<ReturnType<typeof setTimeout>>();
  let wipe: WipeState | null = null;
  let inputs: WipeInputs | null = null;
  /** Undefined until the race is ready. */
  let cueKey: string | undefined;
  let overtimePlayed = false;

  function show(next: WipeState | null) {
    if (wipe === next) return;
    wipe = next;
    publish(next);
  }

  function later(run: () => void, ms: number) {
    const timeout = setTimeout(run, ms);
    timeouts.add(timeout);
  }

  /** Whatever was still to come doesn't. */
  function clear() {
    for (const timeout of timeouts) clearTimeout(timeout);
    timeouts.clear();
  }

  function start(kind: WipeKind, now: WipeInputs, mark: Mark & Pick<WipeState, 'n'> = {}) {
    clear();
    const enter = wipeTimes(now, kind).enter;
    const hold = (!mark.red && now.dwellMs?.[kind]) || holdOf(kind, now);
    show({ kind, phase: 'enter', ...mark });
    later(() => wipe && show({ ...wipe, phase: 'hold' }), enter);
    later(() => exit(now), Math.max(enter + SHORTEST_HOLD, hold));
  }

  function exit(now: WipeInputs, cut?: true) {
    if (!wipe) return;
    clear();
    show({ ...wipe, phase: 'exit', ...(cut && { cut }) });
    later(() => show(null), wipeTimes(now, wipe.kind).exit);
  }

  function onFlag(now: WipeInputs, before: SimFlag) {
    const { flag } = now;
    const play = (kind: WipeKind, mark?: Mark) => isOn(kind, now) && start(kind, now, mark);
    const greenOn = flag === 'green' && !now.suppressSimGreen;
    if (isCautionFlag(flag)) {
      if (flag === 'red') play('yellow', { red: true });
      else if (before !== 'red') play('yellow');
    } else if (flag === 'checkered') {
      play('checkered');
    } else if (isCautionFlag(before)) {
      if (wipe && !isFlagKind(wipe.kind)) {
        if (greenOn) play('green', { restart: true });
        return;
      }
      // Most cautions last longer than their wipe: then there is nothing to cut.
      if (wipe && wipe.phase !== 'exit') exit(now, true);
      if (greenOn) later(() => play('green', { restart: true }), scaled(GREEN_DELAY, now.speed));
    } else if (greenOn && before !== 'none') {
      play('green');
    }
  }

  function onCue(now: WipeInputs) {
    const { cue, ready = true } = now;
    // It hides what the race has come to, and doesn't end it.
    if (now.flag === 'red') return;
    const known = cueKey;
    cueKey = ready ? (cue ? `${cue.kind}:${cue.n ?? ''}` : '') : undefined;
    if (!cue || !ready || cueKey === known) return;
    const isRepeated = cue.kind === 'overtime' && overtimePlayed;
    const plays = known !== undefined && isActive(now) && isOn(cue.kind, now) && !isRepeated;
    if (cue.kind === 'overtime' && (plays || known === undefined)) overtimePlayed = true;
    if (!plays) return;
    start(cue.kind, now, cue.n === undefined ? {} : { n: cue.n });
  }

  function onManual(now: WipeInputs, before: WipeInputs['manual']) {
    const { yellow, green } = now.manual ?? {};
    if (yellow === undefined || green === undefined) return;
    if (before?.yellow === undefined || before.green === undefined) return;
    const kind = green !== before.green ? 'green' : yellow !== before.yellow ? 'yellow' : null;
    if (kind && isActive(now) && isOn(kind, now)) start(kind, now, { manual: true });
  }

  function reset() {
    clear();
    show(null);
  }

  return {
    update(now) {
      const before = inputs;
      inputs = now;
      if (before && isActive(before) && !isActive(now)) reset();
      if (before && before.flag !== now.flag && isActive(now) && !now.holdFlagEdges) onFlag(now, before.flag);
      onCue(now);
      const { rehearse } = now;
      if (before && rehearse && rehearse.nonce !== before.rehearse?.nonce && !now.reduced) {
        start(rehearse.kind, now, { rehearsal: true, ...(rehearse.kind === 'stage' && { n: 1 }) });
      }
      onManual(now, before?.manual);
    },
    reset() {
      reset();
      cueKey = undefined;
      overtimePlayed = false;
    },
    stop: clear,
  };
}

function isActive({ enabled, reduced }: WipeInputs): boolean {
  return enabled && !reduced;
}

function isOn(kind: WipeKind, { kinds, nonRace }: WipeInputs): boolean {
  if (nonRace && (kind === 'yellow' || kind === 'checkered')) return false;
  return kinds ? kinds[kind] === true : isFlagKind(kind);
}

/** The others tell of a state of the race. */
function isFlagKind(kind: WipeKind): boolean {
  return kind === 'yellow' || kind === 'green' || kind === 'checkered';
}

function holdOf(kind: WipeKind, { holdSec, speed }: WipeInputs): number {
  if (kind === 'yellow') return holdSec > 0 ? Math.round(holdSec * 1000) : CAUTION_HOLD;
  if (kind === 'green') return scaled(GREEN_HOLD, speed);
  return scaled(kind === 'checkered' ? CHECKERED_HOLD : STATE_HOLD, speed);
}

/** How long a wipe comes in and leaves, ms. */
export function wipeTimes(
  { speed, variant }: Pick<WipeInputs, 'speed' | 'variant'>,
  kind: WipeKind,
): { enter: number; exit: number } {
  const enter = kind === 'yellow' && variant === 'strobe' ? STROBE_ENTER : ENTER;
  return { enter: scaled(enter, speed), exit: scaled(EXIT, speed) };
}

function scaled(ms: number, speed: number): number {
  return Math.max(1, Math.round(ms * Math.max(0.1, speed || 1)));
}

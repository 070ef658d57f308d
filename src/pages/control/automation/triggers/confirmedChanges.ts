// Leaders of classes and battles: they count once they have lasted a moment, and not again at once.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { BattleGroup } from '#common/race/battles.ts';

const CONFIRM_MS = 3000;
const COOLDOWN_MS = 30_000;

/** Each by the id of the class. Times are of the page's clock, in ms. */
export interface ClassLeaders {
  readonly leader: Map<number, number>;
  readonly pending: Map<number, { readonly carIdx: number; readonly since: number }>;
  readonly firedAt: Map<number, number>;
}

export function freshClassLeaders(): ClassLeaders {
  return { leader: new Map(), pending: new Map(), firedAt: new Map() };
}

/** Whether some class has a new leader. Changes the state. */
export function stepClassLeaders(state: ClassLeaders, cars: readonly StandingsCar[], now: number): boolean {
  const leaders = cars.filter(({ classPosition }) => classPosition === 1);
  if (leaders.length < 2) return false;
  let hasFired = false;
  for (const { classId, carIdx } of leaders) {
    const known = state.leader.get(classId);
    if (known === undefined) state.leader.set(classId, carIdx);
    if (known === undefined || known === carIdx) {
      state.pending.delete(classId);
      continue;
    }
    const pending = state.pending.get(classId);
    if (pending?.carIdx !== carIdx) {
      state.pending.set(classId, { carIdx, since: now });
      continue;
    }
    if (now - pending.since < CONFIRM_MS) continue;
    state.leader.set(classId, carIdx);
    state.pending.delete(classId);
    if (now - (state.firedAt.get(classId) ?? Number.NEGATIVE_INFINITY) < COOLDOWN_MS) continue;
    state.firedAt.set(classId, now);
    hasFired = true;
  }
  return hasFired;
}

export interface BattleStarts {
  /** Null before the first look. */
  known: Set<string> | null;
  /** Battle → since when it is there. */
  readonly pending: Map<string, number>;
  lastFire: number;
}

export function freshBattleStarts(): BattleStarts {
  return { known: null, pending: new Map(), lastFire: Number.NEGATIVE_INFINITY };
}

/** Whether a battle has begun. Changes the state. */
export function stepBattleStarts(state: BattleStarts, groups: readonly BattleGroup[], now: number): boolean {
  const present = new Set(groups.map(battleKey));
  if (!state.known) {
    state.known = present;
    return false;
  }
  for (const key of state.pending.keys()) if (!present.has(key)) state.pending.delete(key);
  let hasFired = false;
  for (const key of present) {
    if (state.known.has(key)) continue;
    const since = state.pending.get(key) ?? now;
    state.pending.set(key, since);
    if (now - since < CONFIRM_MS) continue;
    state.pending.delete(key);
    state.known.add(key);
    if (now - state.lastFire < COOLDOWN_MS) continue;
    state.lastFire = now;
    hasFired = true;
  }
  for (const key of state.known) if (!present.has(key)) state.known.delete(key);
  return hasFired;
}

/** The same two in front stay one battle, whoever of them leads and whoever joins. */
function battleKey({ cars }: BattleGroup): string {
  const first = cars.slice(0, 2).map(({ car }) => car.carIdx);
  return first.sort((a, b) => a - b).join('-');
}

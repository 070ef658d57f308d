import type { PositionHistory } from '#common/domain/live/raceRecords.ts';

type Value = number | null | undefined;

/** Stands for the length of the lap times where a car has none. */
const NO_TIMES = -3;

/** A short text that changes with any place or time in the history; much cheaper than sending it. */
export function positionHistorySignature(history: PositionHistory | null): string {
  if (!history) return 'none';
  const hash: Hash = { first: 0x811c9dc5, second: 0x9e3779b9, count: 0 };
  mix(hash, [history.anchorLap, history.lapTimeFromLap]);
  // Whole numbers come first and in order in a record's keys.
  const cars = Object.entries(history.cars);
  for (const [carIdx, { start, pos, cls, t }] of cars) {
    mix(hash, [Number(carIdx), start, pos.length]);
    mix(hash, pos);
    mix(hash, [cls.length]);
    mix(hash, cls);
    mix(hash, [t ? t.length : NO_TIMES]);
    if (t) mix(hash, t);
  }
  return [cars.length, hash.count, base36(hash.first), base36(hash.second)].join(':');
}

interface Hash {
  first: number;
  second: number;
  count: number;
}

/** Late in a long race this runs over a hundred thousand values, so the words stay in local variables. */
function mix(hash: Hash, values: readonly Value[]): void {
  let first = hash.first | 0;
  let second = hash.second | 0;
  for (const value of values) {
    const word = wordOf(value);
    first = Math.imul(first ^ (word & 0xffff), 16777619);
    first = Math.imul(first ^ (word >>> 16), 16777619);
    second = (Math.imul(second ^ word, 2246822507) + 668265263) | 0;
    second ^= second >>> 13;
  }
  hash.first = first;
  hash.second = second;
  hash.count += values.length;
}

function wordOf(value: Value): number {
  if (value === null || value === undefined) return -1;
  return Number.isFinite(value) ? Math.round(value * 1000) | 0 : -2;
}

function base36(word: number): string {
  return (word >>> 0).toString(36);
}

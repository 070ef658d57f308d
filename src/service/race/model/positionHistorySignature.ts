import type { PositionHistory } from '../../../common/domain/live/raceRecords.ts';

/** A short text that changes with any place or time in the history; much cheaper than comparing or sending it. */
export function positionHistorySignature(history: PositionHistory | null): string {
  if (!history) return 'none';
  let first = 0x811c9dc5;
  let second = 0x9e3779b9;
  let count = 0;

  function mix(value: number | null | undefined): void {
    const word = wordOf(value);
    first = Math.imul(first ^ (word & 0xffff), 16777619);
    first = Math.imul(first ^ (word >>> 16), 16777619);
    second = Math.imul(second ^ word, 2246822507) + 668265263;
    second ^= second >>> 13;
    count++;
  }
  function mixAll(list: readonly (number | null)[]): void {
    mix(list.length);
    for (const value of list) mix(value);
  }

  mix(history.anchorLap);
  mix(history.lapTimeFromLap);
  const cars = Object.entries(history.cars)
    .map(([carIdx, track]) => ({ carIdx: Number(carIdx), track }))
    .sort((a, b) => a.carIdx - b.carIdx);
  for (const { carIdx, track } of cars) {
    mix(carIdx);
    mix(track.start);
    mixAll(track.pos);
    mixAll(track.cls);
    if (track.t) mixAll(track.t);
    else mix(NO_TIMES);
  }
  return [cars.length, count, base36(first), base36(second)].join(':');
}

const NO_TIMES = -3;

function wordOf(value: number | null | undefined): number {
  if (value === null || value === undefined) return -1;
  return Number.isFinite(value) ? Math.round(value * 1000) | 0 : -2;
}

function base36(word: number): string {
  return (word >>> 0).toString(36);
}

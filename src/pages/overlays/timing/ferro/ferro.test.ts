/*
 * Checks the plain functions behind the Ferro tower without rendering a component. The band cases
 * build two inputs, let ferroFlagEvent compare them, and hand the newer input with that event to
 * ferroBandState. Other cases chain stepFerroFlags by hand, as the hook does between renders, or
 * call the sector chips and the row pitch directly. No timer runs here, so how long an event is
 * held isn't covered.
 */
import { expect, test } from 'vitest';
import type { QualifyingBlock, ShowcallerCar } from '#common/domain/live/raceRecords.ts';
import { type FerroFlagInput, ferroBandState, ferroBandText, ferroFlagEvent } from './ferroBands.ts';
import { ferroSectorChips } from './ferroSectorChips.ts';
import { ferroPitch } from './ferroSkin.ts';
import { stepFerroFlags } from './useFerroFlagBands.ts';

/**
 * Cases spread their own fields over this input, so before and now differ only in what a case
 * names. Compared with itself it yields no event.
 */
const calm: FerroFlagInput = {
  isRace: true,
  flag: 'green',
  racePhase: 'racing',
  isLastLap: false,
  lap: 12,
  total: 40,
  yellowZones: [],
  offTrack: [],
  sectorClear: null,
  penalty: null,
  fastest: null,
  oneToGreen: false,
  pitLane: null,
};
/**
 * calm has no penalty, so seq 4 counts as new and turns up in the key 'pen:4'.
 */
const penalty = {
  seq: 4,
  carIdx: 7,
  name: 'Molen',
  type: 'Drive-through',
  reason: 'JUMP START',
  cleared: false,
};
const fastest = { carIdx: 3, name: 'Lind', time: '1:27.100', timeSec: 87.1 };
/**
 * Gives the last part of the key and then the values: a key ending in 'car' with n '7' becomes
 * 'car 7'. Expectations thus don't depend on real wording.
 */
const t = (key: string, values = {}) => [key.split('.').at(-1), ...Object.values(values)].join(' ');

// Columns: title, fields of the earlier input, fields of the later one, key of the expected band,
// kind of the expected takeover.
test.each<[string, Partial<FerroFlagInput>, Partial<FerroFlagInput>, string | null, string | null]>([
  ['a restart takes the head, not the band', { flag: 'caution' }, {}, null, 'green'],
  ['a red flag is told once', {}, { flag: 'red' }, null, 'red'],
  ['the last lap', {}, { flag: 'white', isLastLap: true }, null, 'white'],
  [
    'the last lap, once a car has spun on it',
    { flag: 'yellow', isLastLap: true },
    { flag: 'white', isLastLap: true },
    'white',
    null,
  ],
  ['yellow without a place that ends', { flag: 'yellow' }, {}, 'clear:track', null],
  ['a sector is clear again', {}, { sectorClear: { seq: 2, sector: 3 } }, 'clear:3', null],
  ['a penalty', {}, { penalty }, 'pen:4', null],
  ['a penalty that is taken back', {}, { penalty: { ...penalty, cleared: true } }, null, null],
  ['a fastest lap', {}, { fastest }, 'fl:3:87.1', null],
  [
    'a fastest lap that another one leaves',
    { fastest: { ...fastest, timeSec: 86 } },
    { fastest },
    null,
    null,
  ],
  ['a fastest lap before the start', {}, { fastest, racePhase: 'pre' }, null, null],
  ['the safety car stays above all news', { flag: 'caution' }, { flag: 'caution', penalty }, 'sc', null],
  ['nothing outside races', { isRace: false }, { isRace: false, flag: 'red' }, null, null],
])('%s', (_, before, now, band, takeover) => {
  const input = { ...calm, ...now };
  const shown = ferroBandState(input, ferroFlagEvent({ ...calm, ...before }, input));
  expect([shown.band?.key ?? null, shown.takeover?.kind ?? null]).toEqual([band, takeover]);
});

test('a band names several yellow sectors in order, and the car only when there is one', () => {
  // Both zones name car 7, and they come in the order 3, 1, so sorting and the removal of doubles
  // are both put to use. Two zones leave the turn empty.
  const zone = (sector: number) => ({ sector, turn: `T${sector}`, cars: ['7'] });
  const { band } = ferroBandState({ ...calm, flag: 'yellow', yellowZones: [zone(3), zone(1)] }, null);
  expect(band && ferroBandText(band, t)).toEqual({ label: 'yellowSectors 1, 3', detail: 'car 7' });
});

test.each([
  [false, 'provisional'],
  [true, ''],
])('below the chequered flag, with results that are official: %s, stands "%s"', (isOfficial, detail) => {
  const { band } = ferroBandState({ ...calm, flag: 'checkered', isOfficial }, null);
  expect(band && ferroBandText(band, t)).toEqual({ label: 'chequered', detail });
});

test('a clear track is told once, and an unchanged state draws nothing anew', () => {
  const yellow = stepFerroFlags({ input: null, event: null, sweep: 0 }, { ...calm, flag: 'yellow' });
  const clear = stepFerroFlags(yellow, calm);
  expect(clear.event).toEqual({ kind: 'clear', sector: null });
  // toBe asks for the very same object, not an equal one: the hook sets state whenever it gets
  // another.
  expect(stepFerroFlags(clear, { ...calm })).toBe(clear);
  const again = stepFerroFlags(stepFerroFlags(clear, { ...calm, flag: 'yellow' }), calm);
  expect(again.event).toBe(clear.event);
});

test('the row shows the sectors around the one that is driven', () => {
  const block: Pick<QualifyingBlock, 'sectors' | 'classes'> = {
    sectors: 9,
    classes: [{ classId: 1, splits: new Array(9).fill(20), poleCarIdx: null, pole: null }],
  };
  const car: ShowcallerCar = {
    carIdx: 1,
    custId: 1,
    classId: 1,
    phase: 'hot',
    lapStart: 100,
    sector: 7,
    onPace: null,
    best: null,
    splits: [20, 21, 20, 20, 20, 20, 20, null, null],
    states: ['pb', 'void', 'pb', 'pb', 'pb', 'pb', 'overall', 'live', 'unset'],
    deltas: [],
    result: null,
  };
  // Current sector 7 of 9 gives a window from index 2, hence S3-8. The live sector started at 100
  // + 20 + 21 + 5 × 20 = 241.
  const chips = ferroSectorChips(car, block);
  expect(chips).toMatchObject({ label: 'S3-8', live: { index: 7, startedAt: 241, bestSec: 20 } });
  const result = {
    seq: 1,
    kind: 'first',
    lapTime: 180,
    pos: 1,
    delta: null,
    splits: [],
    states: car.states,
  } as const;
  const done = ferroSectorChips(
    { ...car, result: { ...result, splits: [], states: [...car.states] } },
    block,
  );
  expect([done?.label, done?.live]).toEqual(['S4-9', null]);
  expect(ferroSectorChips(car, { ...block, sectors: 0 })).toBeNull();
});

test('a full tower makes room for its bands, a longer one stays as it is', () => {
  const pitch = (rows: number, abovePx: number) => ferroPitch(rows, abovePx, 912);
  // Full tower: 544 / 17 = 32, and with 68 px above it 476 / 17 = 28. Nine rows stop at 32
  // although 476 / 9 is more. Larger towers share 912 - 68 = 844: 26 rows get 32, 35 rows get 24.
  expect([pitch(17, 0), pitch(17, 68), pitch(9, 68), pitch(26, 68), pitch(35, 68)]).toEqual([
    32, 28, 32, 32, 24,
  ]);
});

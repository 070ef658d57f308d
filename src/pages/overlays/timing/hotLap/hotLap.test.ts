/*
 * Checks the rules behind the cards without drawing them: which cars are called and in which
 * order, what each card says, how times are cut, and whether the row fits the picture. The first
 * two tests share one block and one moment and patch only what they are about, so a change to a
 * car there shifts the expectations of both.
 */
import { expect, test } from 'vitest';
import type {
  HaltRecord,
  LapResult,
  QualifyingBlock,
  ShowcallerCar,
} from '#common/domain/live/raceRecords.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { callHotLaps, type HotLapMoment } from './callHotLaps.ts';
import { fittingCards, hotLapSkin } from './hotLapSkins.ts';
import { hotLapDeltaText, runClockText, sectorFill } from './hotLapTimes.ts';

/**
 * In its second sector by default, with 30 s behind it.
 */
const called = (carIdx: number, patch: Partial<ShowcallerCar> = {}): ShowcallerCar => ({
  carIdx,
  custId: 100 + carIdx,
  classId: 1,
  phase: 'hot',
  lapStart: 500,
  sector: 1,
  splits: [30, null, null],
  states: ['pb', 'live', 'unset'],
  deltas: [],
  onPace: null,
  best: null,
  result: null,
  ...patch,
});
const result = (seq: number, kind: LapResult['kind']): LapResult => ({
  seq,
  kind,
  lapTime: 90,
  pos: 2,
  delta: 0.25,
  splits: [],
  states: [],
});
const halt = (seq: number): HaltRecord => ({
  seq,
  kind: 'stopped',
  sector: 0,
  elapsed: 12,
  splits: [],
  states: [],
});

/**
 * Car 1 has a result and is also next to the line: it must appear once, by its result. Car 6 has
 * neither a result nor a place in `nextToLine`, so it gets no card.
 */
const block: QualifyingBlock = {
  active: true,
  mode: 'auto',
  sectors: 3,
  nextToLine: [4, 5, 1],
  classes: [{ classId: 1, splits: [29, 31, 30], poleCarIdx: null, pole: null }],
  cars: [
    called(0, { halt: halt(3) }),
    called(1, { result: result(6, 'pole') }),
    called(2, { halt: halt(5) }),
    called(3, { result: result(4, 'none') }),
    called(4, { onPace: { pos: 1, poleDelta: -0.1, improving: true, pbDelta: null } }),
    called(5, { onPace: { pos: 1, poleDelta: 0.5, improving: false, pbDelta: 0.4 } }),
    called(6),
  ],
};
const moment: HotLapMoment = {
  rowOf: ({ carIdx }) => simCar(carIdx),
  focusedIdx: 5,
  onAirFirst: false,
  isQualifying: true,
};

test('the newest results come first, then who comes to the line; only one stopped car before them', () => {
  const order = (patch: Partial<HotLapMoment>) =>
    callHotLaps(block, { ...moment, ...patch }).map(({ carIdx }) => carIdx);
  // By seq the told cars are 1 (6), 2 (5), 3 (4) and 0 (3). Car 2 is the newest halt and keeps its
  // place; car 0, the older one, goes behind the running 4 and 5.
  expect(order({})).toEqual([1, 2, 3, 4, 5, 0]);
  expect(order({ onAirFirst: true })).toEqual([5, 1, 2, 3, 4, 0]);
  // A car without a row loses its card; the others keep their order.
  expect(order({ rowOf: ({ carIdx }) => (carIdx === 1 ? null : simCar(carIdx)) })).toEqual([2, 3, 4, 5, 0]);
});

test('a card says what the lap is worth', () => {
  const said = (patch: Partial<HotLapMoment> = {}) =>
    callHotLaps(block, { ...moment, ...patch }).map(({ label, tone, pos, delta }) => [
      label,
      tone,
      pos,
      delta,
    ]);
  // Same order as above. The pole result had position 2 and delta 0.25: the card says 1 and turns
  // the sign, as the gap is now a lead. Car 5 isn't improving, so it shows the 0.4 to its own best
  // and no position.
  expect(said()).toEqual([
    ['pole', 'pole', 1, -0.25],
    ['stopped', 'halted', null, null],
    ['noImprovement', 'none', 2, 0.25],
    ['onPace', 'pacePole', 1, -0.1],
    ['offPace', 'slow', null, 0.4],
    ['stopped', 'halted', null, null],
  ]);
  expect(said({ isQualifying: false })[0]?.[0]).toBe('fastest');
  const classes = [...block.classes, { classId: 2, splits: [], poleCarIdx: null, pole: null }];
  const inClasses = (position: number) =>
    callHotLaps({ ...block, classes }, { ...moment, rowOf: ({ carIdx }) => simCar(carIdx, { position }) });
  // With two classes, position 1 is still the pole of the field; position 9 can only be the best
  // of its class.
  expect([1, 9].map((position) => inClasses(position)[0]?.label)).toEqual(['pole', 'classPole']);
});

test('times never run ahead of the lap', () => {
  // Cut, not rounded: 59.99 stays below the minute.
  expect([12.39, 59.99, 60, 83.27].map(runClockText)).toEqual(['12.3', '59.9', '1:00.0', '1:23.2']);
  const deltas = [hotLapDeltaText(-0.129, 2), hotLapDeltaText(0.3, 0), hotLapDeltaText(0.99, 1)];
  // With 0 decimals asked for, one is still shown.
  expect(deltas).toEqual(['-0.12', '+0.3', '+0.9']);
  // As the tower rounds it.
  expect(hotLapDeltaText(0.3348, 3)).toBe('+0.335');
  // 15 of 30 s is half; 40 of 30 s would be more than full and stops at 0.97; without the earlier
  // sectors there is no telling.
  expect([sectorFill(45, 30, 30), sectorFill(70, 30, 30), sectorFill(45, null, 30)]).toEqual([
    0.5,
    0.97,
    null,
  ]);
});

test('the cards of every look stand on the picture at every size', () => {
  for (const { id } of themeList) {
    const skin = hotLapSkin(id);
    for (const scale of [0.5, 1, 1.5]) {
      const count = fittingCards(skin, 5, scale);
      const { other, first = other } = skin.widths(count);
      // The first card plus a gap and a card for each further one, as drawn after scaling.
      expect((first + (count - 1) * (other + skin.gap)) * scale, `${id} ${scale}`).toBeLessThanOrEqual(1824);
      expect(count, id).toBeGreaterThan(1);
    }
  }
});

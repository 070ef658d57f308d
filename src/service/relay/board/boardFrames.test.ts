/*
 * Checks what guests get to see of a simulator state. Most tests build boards with `boardOf` from
 * an empty state and a patch, then turn them into key or delta frames and compare the result. The
 * last ones call the incident filter and the stage count directly.
 */
import { expect, test } from 'vitest';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { relayDeltaFrame, relayKeyFrame } from './boardFrames.ts';
import { visibleIncidents } from './hiddenCars.ts';
import { boardStageInfo, buildRelayBoard } from './relayBoard.ts';

const options = {
  includeRatings: false,
  seriesName: null,
  trackOutline: null,
  announcement: null,
  units: 'metric' as const,
};
/**
 * Stands for the fifth frame, a delta that follows frame 4 and rests on key frame 1.
 */
const place = { seq: 5, prevSeq: 4, baseSeq: 1, sentAtMs: 9 };
const cars = [0, 1, 2].map((carIdx) =>
  simCar(carIdx, { position: carIdx + 1, gear: 4, iRating: 3000, sectorTimes: [20, null] }),
);
const boardOf = (patch: Partial<SimState> = {}) =>
  buildRelayBoard({ ...emptySimState(), cars, ...patch }, options);

test('only what changed travels between two whole boards', () => {
  const before = boardOf();
  // Equal times in new arrays. Compared by identity they would count as changed, and every row
  // would travel.
  const sameTimes = cars.map((car) => ({ ...car, sectorTimes: [...car.sectorTimes] }));
  const still = relayDeltaFrame(before, boardOf({ cars: sameTimes }), place);
  expect(still).toEqual({
    protocolVersion: 21,
    kind: 'delta',
    ...place,
    sessionIdentity: before.sessionIdentity,
  });

  const [first, second] = cars as [(typeof cars)[0], (typeof cars)[0]];
  // Position 999 comes out as 0 on the board, and missed pit stops make the count null, as the
  // last line of this test checks.
  const joined = simCar(7, { position: 999, pitStopsMissed: true });
  // Against the first board, car 0 shifts from gear 4 to 5, car 1 stays the same, car 2 is gone
  // and car 7 is new.
  const after = boardOf({ flag: 'red', focusedCarIdx: 1, cars: [{ ...first, gear: 5 }, second, joined] });
  const delta = relayDeltaFrame(before, after, place);
  expect(delta).toMatchObject({ header: { flag: 'red' }, director: { focusedCarIdx: 1 }, removed: [2] });
  // `toMatchObject` above lets further fields pass; this shows that the flag is the only one in
  // the header.
  expect(delta.header).toEqual({ flag: 'red' });
  // A known car sends its index and what changed, a new one its whole row.
  expect(delta.rows).toEqual([{ carIdx: 0, gear: 5 }, after.rows[2]]);
  expect(after.rows[2]).toMatchObject({ position: 0, pitStopCount: null });
});

test('a drive to the garage is no stop', () => {
  const stopped = [simCar(0, { pitStopCount: 2 })];
  const stopsIn = (sessionKind: SimState['sessionKind']) =>
    boardOf({ sessionKind, cars: stopped }).rows[0]?.pitStopCount;
  // The same two stops count in the race only; elsewhere the board says null, not 0.
  expect([stopsIn('race'), stopsIn('practice'), stopsIn('qualifying')]).toEqual([2, null, null]);
});

test('ratings are for those who may see them', () => {
  const state = { ...emptySimState(), cars };
  const ratingIn = (includeRatings: boolean) => {
    const { manifest, rows } = relayKeyFrame(buildRelayBoard(state, { ...options, includeRatings }), 1, 0);
    // Rows of a key frame are bare arrays, so a field is found by its place in the manifest.
    return rows[0]?.[manifest.indexOf('iRating')];
  };
  expect([ratingIn(false), ratingIn(true)]).toEqual([null, 3000]);
});

test('no guest learns who is which member of the simulator', () => {
  const best = { carIdx: 0, carNumber: '7', driverName: 'Ann', bestLapSec: 90, atLap: 3 };
  const { driverBests } = relayKeyFrame(
    boardOf({ driverBests: [{ ...best, custId: 4711, country: 'BR' }] }),
    1,
    0,
  );
  // `toEqual` fails on additional fields, so neither `custId` nor `country` may get through.
  expect(driverBests).toEqual([best]);
});

test('an incident comes again when it changed, and none tells of a hidden car', () => {
  const log = [
    { id: 1, carNumber: '7', kind: 'spin' },
    { id: 2, carNumber: '8', otherCarNumber: '9' },
    { id: 3, carNumber: '9' },
    { carNumber: '7' },
    // Has left since.
    { id: 4, carNumber: '10' },
    // One of the two cars with that number is shown.
    { id: 5, carNumber: '9', carIdx: 4 },
    { id: 6, carNumber: '9', carIdx: 3 },
  ];
  const incidents = visibleIncidents(log, {
    hidden: [simCar(3, { carNumber: '9' })],
    excluded: { drivers: ['10'], classes: [2] },
  });
  // Incident 2 stays but loses the hidden car's number. Number 9 alone drops incident 3, while a
  // car index decides for the other two: car 4 is shown and car 3 is hidden. The entry without an
  // id and the one of excluded driver 10 are dropped.
  expect(incidents).toEqual([log[0], { id: 2, carNumber: '8' }, log[5]]);
  // Only incident 1 becomes a new object with new content; the others must not travel again.
  const changed = incidents.map((incident) =>
    incident.id === 1 ? { ...incident, kind: 'contact' } : incident,
  );
  const delta = relayDeltaFrame({ ...boardOf(), incidents }, { ...boardOf(), incidents: changed }, place);
  expect(delta.incidents).toEqual([{ id: 1, carNumber: '7', kind: 'contact' }]);
});

/**
 * While a replay shows lap 5, the results already hold 29 laps. The stage is counted from these:
 * 29 lies between 20 and 40, which gives stage 2 with 11 laps to go.
 */
const replayOfLap5 = {
  ...{ sessionLapsTotal: null, sessionLapsRemaining: null },
  replay: { ...emptySimState().replay, state: 'playing' as const },
  cars: [simCar(0, { lap: 5 })],
  sessionResults: [
    {
      ...{ sessionNum: 2, label: 'RACE', kind: 'race' as const, current: true },
      rows: [resultRow(1, { lapsComplete: 29 })],
    },
  ],
};

// Two boundaries and the finish make three stages. With 45 of 60 laps remaining, 15 are done and 5
// are left to lap 20. With 20 remaining, 40 are done: a boundary that has been reached belongs to
// the past, so stage 3 begins. In the last case, counting began only at lap 4, so the number of
// cautions is unknown.
test.each<[Partial<SimState>, object]>([
  [replayOfLap5, { stageNum: 2, stageLapsToEnd: 11, stageTotal: 3 }],
  [{ sessionLapsRemaining: 45 }, { stageNum: 1, stageLapsToEnd: 5, stageTotal: 3 }],
  [{ sessionLapsRemaining: 20 }, { stageNum: 3, stageLapsToEnd: 20, stageTotal: 3 }],
  [{ sessionLapsRemaining: 0 }, { stageNum: 3, stageLapsToEnd: 0, stageTotal: 3 }],
  [{ stageBoundariesFrozen: [] }, { stageNum: null, stageLapsToEnd: null, stageTotal: null }],
  [
    {
      stageBoundariesFrozen: [],
      raceStats: { lapsUnderCaution: 0, leadChanges: 0, leaders: [], countedFromLap: 4 },
    },
    { cautionCount: null, stageNum: null, stageLapsToEnd: null, stageTotal: null },
  ],
])('stages: %j gives %j', (patch, stages) => {
  // The patch is spread after these values and can replace each of them.
  const race = { stageBoundariesFrozen: [20, 40], sessionLapsTotal: 60, sessionLapsRemaining: 60 };
  expect(boardStageInfo({ ...emptySimState(), ...race, cautionCount: 2, ...patch })).toEqual({
    cautionCount: 2,
    ...stages,
  });
});

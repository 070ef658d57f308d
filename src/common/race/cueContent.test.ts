/*
 * Tests the decision whether an overlay has something to show. The first table runs cueEmptyReason
 * over many overlay keys, the tests after it take the card helpers that it leans on, and the last
 * table runs cueOverlayWithHold, which turns the decision into a change or a refusal. Small
 * builders make cars, sessions and penalties with just the fields that a case needs, and casts
 * cover the rest. In the first table an expected null means that the overlay would show something.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../tests/lib/simCar.ts';
import type { SessionPayload, StandingsCar } from '../domain/live/payloads.ts';
import type { PenaltyRecord } from '../domain/live/raceRecords.ts';
import { mergeSceneConfig } from '../domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '../domain/scene/sceneConfig.ts';
import { bannerFlag, currentPenalty, fastestLapHolder, lastPitStop } from './cardContent.ts';
import { type CueContentContext, cueEmptyReason, cueOverlayWithHold } from './cueContent.ts';

/**
 * Car 1 gets custId 501, number "10" and position 1, hence the "#10" in the expected texts. The
 * given fields come last and win over these.
 */
const car = (carIdx: number, fields: Partial<StandingsCar> = {}) =>
  simCar(carIdx, { custId: 500 + carIdx, carNumber: `${carIdx}0`, position: carIdx, ...fields });
const session = (fields: object) =>
  ({ sessionKind: 'race', racePhase: 'racing', ...fields }) as SessionPayload;
/**
 * The custId is 0 on purpose: a 501 in a result must then have come from the row of car 1.
 */
const penalty = (seq: number, cleared: boolean) =>
  ({ seq, cleared, type: 'disqualified', carIdx: 1, custId: 0 }) as PenaltyRecord;
/**
 * The history is ready but holds no results, and the career case expects noHistory for it rather
 * than noRecord.
 */
const history = { status: 'ready', races: [{ trackId: 4, seasonId: 's' }], results: [] } as never;

test.each<[string, Partial<CueContentContext>, unknown]>([
  ['battle', { enabled: false }, { reason: 'off' }],
  ['battle', { focusedIdx: null }, { reason: 'noCar' }],
  ['battle', {}, { reason: 'noRival', vars: { car: '#10' } }],
  ['battle', { cars: [car(1), car(2, { classIntervalSec: 3 })] }, null],
  ['restart-grid', { flag: 'caution', session: session({ paceMode: 0 }) }, { reason: 'notRestart' }],
  ['restart-grid', { flag: 'caution', session: session({ paceMode: 2 }) }, null],
  ['restart-grid', { flag: 'green', session: session({ paceMode: 2 }) }, { reason: 'notLinedUp' }],
  ['flag-banner', { flag: 'yellow', localYellowFlags: false }, { reason: 'noFlag' }],
  ['flag-banner', { flag: 'yellow' }, null],
  ['flag-banner', { flag: 'none', session: session({ sessionLapsRemaining: 1 }) }, null],
  ['pit-popup', {}, { reason: 'noStop', vars: { car: '#10' } }],
  ['fastest-lap', { cars: [car(1), car(2, { classId: 2, bestLapTimeSec: 90 })] }, { reason: 'noLap' }],
  ['fastest-sector', {}, null],
  ['fastest-sector', { fastestSectorLog: [] }, { reason: 'noSector' }],
  [
    'laps-led',
    { session: session({ raceStats: { countedFromLap: 12, leaders: [{ lapsLed: 3 }] } }) },
    { reason: 'partial', vars: { lap: '12' } },
  ],
  [
    'laps-led',
    { session: session({ raceStats: { countedFromLap: 1, leaders: [] } }) },
    { reason: 'noLeader' },
  ],
  ['caution-counter', {}, { reason: 'noTally' }],
  ['free-pass', {}, { reason: 'noFreePass' }],
  ['free-pass', { cars: [car(1, { paceFlags: 4 })] }, null],
  ['podium', { cars: [] }, { reason: 'noTally' }],
  ['podium', { session: session({ sessionKind: 'practice' }) }, { reason: 'noLap' }],
  ['podium', { session: session({}) }, null],
  ['norvane-career', {}, null],
  ['norvane-career', { history }, { reason: 'noHistory' }],
  ['norvane-head-to-head', {}, { reason: 'noRival', vars: { car: '#10' } }],
  ['norvane-championship', { championship: null }, { reason: 'noStandings' }],
  ['leaderboard', {}, null],
])('%s with %j: %j', (key, changes, reason) => {
  // The changes replace whole fields, so a case that gives its own cars has to list car 1 again if
  // the focus is to find it.
  const context = { enabled: true, session: null, cars: [car(1)], focusedIdx: 1, ...changes };
  expect(cueEmptyReason(key, context)).toEqual(reason);
});

test.each([
  ['green', 'cue', 'white'],
  ['green', 'finishing', null],
  ['checkered', 'finishing', 'checkered'],
  ['none', null, null],
] as const)('under %s with the reading %s the banner shows %s', (flag, reading, shown) => {
  expect(bannerFlag(flag, reading)).toBe(shown);
});

test('a flagged car stands in for a penalty, the focused one first', () => {
  const cars = [car(1, { carFlag: 'meatball' }), car(2, { carFlag: 'black' }), car(3, { carFlag: 'blue' })];
  // Of the two open penalties 6 is expected over 4, and 9 is out because it is cleared.
  expect(currentPenalty([penalty(4, false), penalty(6, false), penalty(9, true)], cars, 2)).toMatchObject({
    id: 6,
    flag: 'dsq',
    custId: 501,
  });
  // With no open penalty a flagged car serves, under a negative id that can't clash with a
  // penalty's number: car 2 gives -3 and car 1 gives -2.
  expect(currentPenalty([penalty(9, true)], cars, 2)).toMatchObject({ id: -3, flag: 'black' });
  expect(currentPenalty(null, cars, null)).toMatchObject({ id: -2, flag: 'meatball' });
  // A blue flag is no penalty, even on the focused car.
  expect(currentPenalty(null, [car(3, { carFlag: 'blue' })], 3)).toBeNull();
});

test('the fastest lap comes from the log, else from the class of the focused car', () => {
  const cars = [
    car(1, { bestLapTimeSec: 92 }),
    car(2, { classId: 2, bestLapTimeSec: 90 }),
    car(3, { bestLapTimeSec: 92 }),
  ];
  // The log's entry wins although 95 is slower than the 92 and 90 in the field, and car 7 has no
  // row there to lend its custId.
  expect(fastestLapHolder([{ ...car(7), timeSec: 95 }], cars, 1)).toMatchObject({
    carIdx: 7,
    custId: 0,
    timeSec: 95,
  });
  // Its lap was struck out since, and may have been its only one.
  for (const struck of [car(3, { bestLapTimeSec: 93 }), car(3, { bestLapTimeSec: null })]) {
    // The log still says 89 while the car's row says 93 or nothing, so the entry no longer counts
    // and the class of car 3 is searched instead.
    const field = [...cars.slice(0, 2), struck];
    expect(fastestLapHolder([{ ...struck, timeSec: 89 }], field, 3)).toMatchObject({
      carIdx: 1,
      timeSec: 92,
    });
  }
  // Cars 1 and 3 share 92 seconds; the first of them is expected.
  expect(fastestLapHolder([], cars, 3)).toMatchObject({ carIdx: 1, custId: 501 });
  // Car 9 isn't in the field, so no class narrows the search and the 90 of car 2 wins.
  expect(fastestLapHolder([], cars, 9)).toMatchObject({ carIdx: 2, timeSec: 90 });
  const before = {
    carIdx: 2,
    carNumber: '',
    driverName: 'Left the car',
    custId: 9,
    bestLapSec: 90,
    atLap: 4,
  };
  // The lap of 90 seconds in car 2 was driven by someone who has handed it over, so his name shows
  // and not that of the row.
  expect(fastestLapHolder([], cars, 9, [before])).toMatchObject({ driverName: 'Left the car', custId: 0 });
});

test('a stop counts at least once', () => {
  expect(lastPitStop([car(1, { lastPitLaneSec: 30 })], 1)).toMatchObject({
    laneSec: 30,
    boxSec: null,
    stopCount: 1,
  });
});

const cars = [car(1), car(2, { classIntervalSec: 1 })];
const live = { session: null, cars, flag: 'green', focusedIdx: 1 } as const;
/**
 * The table asks under session "5:1", so a hold with that key stands and one with "4:1" belongs to
 * the past. Starting at nonce 2 lets a rewritten hold be told by its 3.
 */
const held = (sessionKey: string) =>
  mergeSceneConfig(defaultSceneConfig, {
    features: { battle: true },
    overlayCues: { battle: { mode: 'hold', nonce: 2, session: sessionKey } },
  });

test.each([
  ['a hold that stands changes nothing', held('5:1'), 'hold', live, { ok: true, overlayCues: null }],
  [
    'a hold of an earlier session is checked and written again',
    held('4:1'),
    'hold',
    live,
    { ok: true, overlayCues: { battle: { mode: 'hold', nonce: 3, session: '5:1' } } },
  ],
  ['off ends a hold', held('5:1'), 'off', live, { ok: true, overlayCues: { battle: null } }],
  ['off without a hold changes nothing', held('4:1'), 'off', live, { ok: true, overlayCues: null }],
  [
    'a show without a rival is refused',
    held('5:1'),
    'show',
    { ...live, cars: [car(1)] },
    { ok: false, refused: { why: 'noRival', car: '#10' } },
  ],
  [
    'an overlay that is off is refused',
    defaultSceneConfig,
    'show',
    live,
    { ok: false, refused: { why: 'off' } },
  ],
] as const)('%s', (_, config, mode, state, result) => {
  expect(cueOverlayWithHold(config, 'battle', mode, state, '5:1')).toEqual(result);
});

/*
 * Checks the made-up races that the editor's previews show: the situations, the scripted minute of
 * moments, and how a race is adapted to the graphic being edited. Many of the tests cut the demo
 * field to a chosen size, send it through one function and compare places, gaps, flags or the
 * followed car. Small and empty fields are tried as well, since situations pick cars by index.
 * Several expectations are tied to the order and figures of the demo cars, so a change to that
 * data shows up here too.
 */
import { expect, test } from 'vitest';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';
import { demoCars } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { raceOfTopics } from '../../data/raceOfTopics.ts';
import { padField, type Race, sortedCars, spreadAlongLaps } from './field.ts';
import { graphicPurpose, soleShowTrigger, tellsRivals } from './graphicPurpose.ts';
import { withOwnFlag } from './ownFlag.ts';
import { qualifyingOrder, raceForPurpose, withBundledTables } from './purposeRace.ts';
import { raceAtMoment, raceMoments } from './raceMoments.ts';
import { rosterOfTables, sampleLapMemory } from './sampleTables.ts';
import { findSituation, raceSituations } from './situations.ts';
import { type RacePurpose, stageRace } from './stageRace.ts';
import { amongRivals, underWay } from './underWay.ts';

/**
 * Replaces the whole standings object, so the cars are all that it holds; the other topics stay as
 * in the demo.
 */
const fieldOf = (count: number): Race => ({
  ...demoTopicPayload,
  standings: { cars: demoCars.slice(0, count) },
});
/**
 * The cars in order of place once the situation has been applied, which lets tests compare by
 * index.
 */
const after = (id: string, count: number, step = 0) =>
  sortedCars(findSituation(id).apply(fieldOf(count), step));
const ids = (cars: readonly { carIdx: number }[]) => cars.map(({ carIdx }) => carIdx);

test('every situation is a race that could be, however small the field', () => {
  for (const { id, apply } of raceSituations)
    for (const count of [0, 1, 2, 3, 18]) {
      // Cars without a place, such as those retired by `dnf`, are left out first: they take no
      // number and have no gap.
      const placed = sortedCars(apply(fieldOf(count), 7)).filter(({ position }) => isPlaced(position));
      // The id and the count are compared along with the places, so that a failure names the
      // situation and the field size.
      expect([id, count, placed.map(({ position }) => position)]).toEqual([
        id,
        count,
        placed.map((_, index) => index + 1),
      ]);
      // The gap is null for the leader and for nobody else. An empty field passes, as `every`
      // holds for no cars.
      expect(placed.every(({ gapToLeaderSec }, i) => (i === 0) === (gapToLeaderSec === null))).toBe(true);
    }
  // An unknown id falls back to the first situation in the list.
  expect(findSituation('gone').id).toBe('normal');
});

test('before the start and in the first lap, previews show a race with places and times', () => {
  // The grid is the reverse of the demo order: index 17 starts from 18 - 17 = 1. The expected
  // leader, car 17, can therefore come only from the start positions and not from the order of the
  // array.
  const waiting = demoCars.map((car, index) => ({
    ...car,
    position: UNCLASSIFIED,
    classPosition: UNCLASSIFIED,
    startPosition: 18 - index,
    lap: 0,
    gapToLeaderSec: null,
    intervalSec: null,
    bestLapTimeSec: null,
    lastLapTimeSec: null,
  }));
  const { session, liveData, director } = demoTopicPayload;
  const race = underWay({
    standings: { cars: waiting },
    session: { ...session, sessionKind: 'race' },
    liveData: { ...liveData, fastestLap: null },
    director: { ...director, focusedCarIdx: null },
  });
  const [pole, second] = sortedCars(race);
  expect([pole, second]).toMatchObject([
    { carIdx: 17, position: 1, gapToLeaderSec: null },
    { carIdx: 16, position: 2, gapToLeaderSec: expect.any(Number), lastLapTimeSec: expect.any(Number) },
  ]);
  // Nobody was followed before, so `underWay` has to pick a car, and one that is in the field.
  expect(ids(sortedCars(race))).toContain(race.director?.focusedCarIdx);
  expect(race.liveData?.fastestLap?.timeSec).toBeGreaterThan(80);

  const [leader, next] = demoCars.filter(({ classId }) => classId === demoCars[0]?.classId);
  // The followed car leads its class and has nobody ahead to compare with, so the next car of that
  // class is expected instead.
  const atLeader = { ...demoTopicPayload, director: { ...director, focusedCarIdx: leader?.carIdx ?? null } };
  expect(amongRivals(atLeader).director?.focusedCarIdx).toBe(next?.carIdx);

  // In practice those without a lap stand behind the others.
  const [timed, ...untimed] = waiting;
  // One car has a lap of 70 seconds and the others have none. The second is expected 0.1 behind
  // with a best lap of 70.1, so gap and lap time agree.
  const practice = underWay({
    standings: {
      cars: [
        { ...timed, ...{ position: 1, gapToLeaderSec: 0, bestLapTimeSec: 70 } },
        ...untimed,
      ] as StandingsCar[],
    },
    session: { ...session, sessionKind: 'practice' },
  });
  const live = { standings: { cars: waiting }, session };
  const stage = (purpose: RacePurpose) =>
    stageRace(
      live,
      { scenario: 'normal', clockMs: null, purpose },
      { tables: null, revision: 0, previewAs: null },
    );
  // Only viewers see that nobody has one yet.
  const placeOfLeader = (purpose: RacePurpose) => sortedCars(stage(purpose).race)[0]?.position;
  expect([placeOfLeader('any'), placeOfLeader(null), placeOfLeader('onAir')]).toEqual([1, 1, UNCLASSIFIED]);

  const gap = { gapToLeaderSec: 0.1, intervalSec: 0.1, bestLapTimeSec: 70.1 };
  expect(sortedCars(practice)[1]).toMatchObject({ position: 2, ...gap });

  // Who has retired from a race has no place in it.
  const [, retired, ...others] = demoCars as [StandingsCar, StandingsCar, ...StandingsCar[]];
  // Builds on `race`, which already has places: a car without one among placed cars is out,
  // whereas in a field where nobody has one the race hasn't begun.
  const running = { ...race, standings: { cars: [...others, { ...retired, position: UNCLASSIFIED }] } };
  expect(sortedCars(underWay(running)).at(-1)).toMatchObject({
    carIdx: retired.carIdx,
    position: UNCLASSIFIED,
  });
});

test('a large field is filled up with cars of its own', () => {
  const cars = after('large-field', 12);
  // Twelve real cars leave 28 to add, at indexes 0 to 27. Start positions carry on behind the real
  // ones, from 13 to 40.
  const added = cars.slice(12);
  expect(cars).toHaveLength(40);
  expect([added[0], added[27]]).toMatchObject([
    { carNumber: '200', custId: 900_000, startPosition: 13, iRating: 8740 - 55 },
    { carNumber: '227', custId: 900_027, startPosition: 40 },
  ]);
  // A `carIdx` that occurred twice would make two cars indistinguishable for lookups by it, such
  // as that of the followed car.
  expect(new Set(ids(cars)).size).toBe(40);
  expect(padField([], 5)).toEqual([]);
  // The leader is moved up from lap 3 to lap 12, which leaves room for cars a lap or more behind.
  // A gap of 45 seconds puts the follower half a lap back.
  const [leader, follower] = spreadAlongLaps([
    { ...(demoCars[0] as (typeof demoCars)[0]), lap: 3, lapDistPct: 0.5, bestLapTimeSec: null },
    { ...(demoCars[1] as (typeof demoCars)[0]), gapToLeaderSec: 45 },
  ]);
  expect([leader?.lap, follower?.lap, follower?.lapDistPct]).toEqual([12, 11, 0.5]);
});

test('cars lose and win their places', () => {
  // The first four share a class, then the index modulo 3 decides: 4 gives GT3, 5 gives GT4, 6
  // gives LMP2 again.
  expect(after('multiclass', 10).map(({ className }) => className)).toEqual([
    ...['LMP2', 'LMP2', 'LMP2', 'LMP2', 'GT3', 'GT4', 'LMP2', 'GT3', 'GT4', 'LMP2'],
  ]);
  // Three cars have three pairs to swap: 0 with 1, 1 with 2, 2 with 0. Step 3 equals step 0,
  // because each step starts from the original order and not from the one before.
  expect([0, 1, 2, 3].map((step) => ids(after('reorder', 3, step)))).toEqual([
    [1, 0, 2],
    [0, 2, 1],
    [2, 1, 0],
    [1, 0, 2],
  ]);
  // The second and the last car retire, which are indexes 1 and 17 in a field of 18.
  const out = after('dnf', 18).filter(({ position }) => position === UNCLASSIFIED);
  expect(ids(out)).toEqual([1, 17]);
  // In a field of three the flag that is shown later counts.
  expect(after('dsq', 3).map(({ carFlag }) => carFlag)).toEqual(['none', 'none', 'black']);
  // The first 13 cars finish on lap 40 and the rest on lap 39, so the last index with 40 is 12.
  expect(
    after('results', 18)
      .map(({ lap }) => lap)
      .lastIndexOf(40),
  ).toBe(12);
  // Forty steps take the sine through several periods. The leader's null interval counts as 1, so
  // it can't be the minimum.
  for (let step = 0; step < 40; step++)
    expect(Math.min(...after('rapid', 18, step).map(({ intervalSec }) => intervalSec ?? 1))).toBeGreaterThan(
      0.04,
    );
});

test('the scripted race goes through all its moments', () => {
  const placesAt = (ms: number) => ids(sortedCars(raceAtMoment(fieldOf(18), ms))).slice(0, 3);
  const { atMs = 0 } = raceMoments.find(({ id }) => id === 'overtake') ?? {};
  // Half-way between the overtake at 8000 and the pit stop at 16000 is 12000. One millisecond
  // earlier the progress is still below 0.5 and the old order holds.
  const middle = atMs + ((raceMoments[2]?.atMs ?? 0) - atMs) / 2;
  expect([placesAt(middle - 1), placesAt(middle)]).toEqual([
    [0, 1, 2],
    [0, 2, 1],
  ]);
  // Each moment is looked at when it begins, with progress 0. That is why the restart, fifth by
  // index, still says caution: it turns green half-way through.
  const flags = raceMoments.map((moment) => raceAtMoment(fieldOf(18), moment.atMs).liveData?.flag);
  expect(flags).toEqual(['green', 'green', 'green', 'green', 'caution', 'caution', 'checkered']);
  // A time far past the end stays in the last moment. It also shows that this moment replaces the
  // `cooldown` phase that the results situation sets.
  expect(raceAtMoment(fieldOf(18), 1e9).session?.racePhase).toBe('checkered');
});

test('a graphic is shown in the moment that it is made for', () => {
  const made = (id: string) => {
    const template = findTemplate(id);
    // A missing template stops the test with its id, before anything is compared.
    if (!template) throw new Error(`No template ${id}`);
    return createOverlayFromTemplate(template, id);
  };
  const purposes = {
    f1QualiTower: 'qualifying',
    countdownCard: 'countdown',
    qorV2PenaltyCard: 'penalty',
    qorRadio: 'radio',
    qorBattle: 'battle',
    qorV2PitPopup: 'pit',
    qorV2Podium: 'finish',
    replayBug: 'replay',
    champPointsGap: 'chaser',
    supercarsTower: 'clock',
    lowerThird: null,
  };
  // All purposes are compared as one object, so a failure lists every template whose purpose
  // differs.
  expect(Object.fromEntries(Object.keys(purposes).map((id) => [id, graphicPurpose(id, made(id))]))).toEqual(
    purposes,
  );
  // Beside the leader a gap would be empty: another car is in the picture while those are edited.
  expect(['lowerThird', 'qorBattle', 'supercarsTower'].filter((id) => tellsRivals(made(id)))).toEqual([
    'qorBattle',
    'supercarsTower',
  ]);
  const words = [{ type: 'text', text: 'Battle' }] as unknown as GraphicDoc['elements'];
  expect(tellsRivals({ elements: words }), 'only a word').toBe(false);

  const visible = (value: string) => ({
    off: false,
    visible: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value }] },
  });
  const triggerOf = (...elements: object[]) =>
    soleShowTrigger({ elements } as Parameters<typeof soleShowTrigger>[0]);
  // One awaited flag gives its value and two different ones give just the field. An element
  // without a condition is visible anyway, so there is no trigger; one that is switched off
  // doesn't count.
  expect([
    triggerOf(visible('green')),
    triggerOf(visible('green'), visible('yellow')),
    triggerOf(visible('green'), { off: false }),
    triggerOf(visible('green'), { off: true }),
  ]).toEqual(['green', 'flag', null, 'green']);

  // Third of the field, but first of his class: he has nobody to fight with.
  const ofClasses = [1, 1, 2, 2].map((classId, index) => ({
    ...(demoCars[index] as (typeof demoCars)[0]),
    classId,
    position: index + 1,
  }));
  const battle = raceForPurpose({ ...demoTopicPayload, standings: { cars: ofClasses } }, 'battle');
  // The fourth car is second in class 2, so it has a classmate ahead of it.
  expect(battle.director?.focusedCarIdx).toBe(ofClasses[3]?.carIdx);

  const race = raceForPurpose(fieldOf(18), 'qualifying');
  expect(race.session?.sessionKind).toBe('qualifying');
  const untimed = {
    ...(demoCars[0] as (typeof demoCars)[0]),
    bestLapTimeSec: null,
    bestQualLapTimeSec: null,
  };
  // A car without any best time keeps its last lap but gets neither gap nor interval, as there is
  // no time to work them out from.
  expect(qualifyingOrder([untimed, { ...untimed, carIdx: 9 }])[1]).toMatchObject({
    lastLapTimeSec: untimed.lastLapTimeSec,
    gapToLeaderSec: null,
    intervalSec: null,
  });
});

const table = (id: string, scope: CustomDataCollection['scope'], rows: CustomDataCollection['rows']) =>
  ({ id, name: id, scope, fields: [], rows }) as CustomDataCollection;

test("the operator's tables come with their drivers, and with a past", () => {
  // Row keys are strings. Only `12` makes a member id: `abc` becomes NaN and `-4` isn't positive.
  const tables = [table('a', 'driver', { 12: {}, abc: {}, '-4': {} }), table('b', 'team', { kestering: {} })];
  expect(rosterOfTables(tables, 12, new Map([[12, 'Ada']]))).toEqual({
    drivers: [{ custId: 12, name: 'Ada' }],
    teams: ['kestering'],
    classes: [],
    focused: 12,
  });
  // A driver whom the tables don't name can't be followed.
  expect(rosterOfTables(tables, 13, new Map()).focused).toBeNull();

  const cars = demoCars.map((car) => ({ ...car, lapsCompleted: 2 }));
  const { read } = sampleLapMemory(cars, raceOfTopics(demoTopicPayload));
  const custId = cars[0]?.custId ?? 0;
  // Zero and 1.5 aren't whole laps back from 1 on, while 3 and 11 are more than the two laps
  // completed.
  expect([0, 1.5, 3, 11].map((back) => read(custId, 'driver.lastLapTimeSec', back))).toEqual([
    null,
    null,
    null,
    null,
  ]);
  // Counters go down by the laps looked back, 2 - 2 = 0. A rating isn't in seconds and stays as it
  // is.
  expect([read(custId, 'driver.lapsCompleted', 2), read(custId, 'driver.iRating', 1)]).toEqual([0, 8740]);
  expect(read(custId, 'driver.lastLapTimeSec', 1)).not.toBe(cars[0]?.lastLapTimeSec);

  const filled = table('a', 'driver', { 12: { name: 'Ada' } });
  const race: Race = {
    customData: { revision: 3, collections: [filled, table('b', 'team', { x: { name: '' } })] },
  };
  const brought = [table('a', 'driver', { 1: { name: 'Eve' } }), table('b', 'team', { y: { name: 'Y' } })];
  // The race's own table wins where it has something filled in. Table `b` has a row but only an
  // empty name, so the bundled one takes its place; the revision stays.
  expect(withBundledTables(race, brought).customData).toEqual({
    revision: 3,
    collections: [filled, brought[1]],
  });
  // With nothing to replace, the same object comes back, not a copy.
  expect(withBundledTables(race, [brought[0] as CustomDataCollection])).toBe(race);
});

test('a graphic that waits for a flag is pictured under it', () => {
  const waiting = (flag: string) => ({
    id: flag,
    type: 'text',
    visible: { all: [{ binding: { scope: 'session', field: 'flag' }, op: 'eq', value: flag }] },
  });
  const flagIn = (...elements: object[]) => withOwnFlag(fieldOf(3), { elements } as never).liveData?.flag;
  // Of several awaited flags the first one is used.
  expect(flagIn(waiting('caution'), waiting('red'))).toBe('caution');
  expect(flagIn(waiting('caution'), { id: 'always', type: 'text' })).toBe(fieldOf(3).liveData?.flag);
});

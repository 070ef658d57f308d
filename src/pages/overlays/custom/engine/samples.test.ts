/*
 * Checks the sample functions as plain data, without rendering. Races are built from a focus, a
 * list of classes and a few live fields, then completed by a patch or by the filler. The expected
 * values follow from the formulas in the sample modules, so a change to those numbers has to be
 * made here too.
 */
import { expect, test } from 'vitest';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { applyArmPatch } from './armPatch.ts';
import type { ArmPatch } from './engineTypes.ts';
import { sampleFill } from './samples/sampleFill.ts';

type Payloads = Partial<TopicPayloads>;

const { director, liveData } = demoTopicPayload;
/**
 * Positions run against the list: with three classes, car 0 is third and car 2 leads. This shows
 * that the code sorts by position and does not rely on the order of the list.
 */
const race = (
  focused: number | null,
  classes: readonly number[],
  live: Partial<typeof liveData> = {},
): Payloads => ({
  director: { ...director, focusedCarIdx: focused },
  liveData: { ...liveData, ...live } as typeof liveData,
  standings: { cars: classes.map((classId, at) => simCar(at, { classId, position: classes.length - at })) },
});

test.each<[ArmPatch, Payloads, object]>([
  ['focus', race(null, [1, 1]), { director: { focusedCarIdx: 1 } }],
  ['focusNoCaution', race(0, [1], { flag: 'caution' }), { liveData: { flag: 'green' } }],
  ['caution', race(0, [1], { cautionCount: 3 }), { liveData: { flag: 'caution', cautionCount: 3 } }],
  ['caution', race(0, [1], { cautionCount: 0 }), { liveData: { cautionCount: 1 } }],
  // By position 3, 2, 1: the first one with a rival of its class ahead is car 0.
  ['battle', race(2, [1, 2, 1]), { director: { focusedCarIdx: 0, replay: { state: 'live' } } }],
  ['battle', race(null, [1, 2, 3]), { director: { focusedCarIdx: 2 } }],
])('%s completes the race', (patch, payloads, expected) => {
  expect(applyArmPatch(payloads, patch)).toMatchObject(expected);
});

test('what needs nothing stays the very same', () => {
  // The focus is on car 0, which must count as set. toBe compares identity, so an equal copy would
  // fail.
  const payloads = race(0, [1]);
  expect(applyArmPatch(payloads, 'focus')).toBe(payloads);
  expect(applyArmPatch(payloads, 'focusNoCaution')).toBe(payloads);
});

test('samples fill gaps and change nothing that is there', () => {
  const cars = [simCar(0, { country: 'NZ', lastPitBoxSec: null }), simCar(1, { country: null })];
  const { session } = demoTopicPayload;
  const filled = sampleFill({
    session: { ...session, trackCity: 'Here', pitLog: null },
    standings: { cars },
  });
  expect(filled.standings?.cars[0]).toMatchObject({ country: 'NZ', lastPitBoxSec: 11.2 });
  expect(filled.standings?.cars[1]?.country).toBeTruthy();
  expect(filled.session).toMatchObject({
    trackCity: 'Here',
    trackName: session.trackName,
    raceStats: session.raceStats,
  });
  // One visit for each of the two cars.
  expect(filled.session?.pitLog).toHaveLength(2);
  // The fastest laps follow 92 + index * 0.35, which gives 92 and 92.35.
  const best = filled.history?.laps.map(({ laps }) => Math.min(...laps.map(({ timeSec }) => timeSec)));
  expect(best).toEqual([92, 92.35]);
  // Practice reverses the order, so car 1 leads it. Qualifying swaps second and third only when
  // there are three cars, so here car 0 stays first.
  expect(filled.results?.sessionResults.map(({ kind, rows }) => [kind, rows[0]?.carIdx])).toEqual([
    ['practice', 1],
    ['qualifying', 0],
  ]);
});

/*
 * Checks each trigger finder alone and then the choice among their results. The finders for
 * battles, overtakes and leads compare with what was found before, so their tests hand in an
 * earlier state or carry it from step to step. Priorities are compared as exact numbers, since
 * they decide which car gets the picture.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import {
  battleTriggers,
  type CameraTrigger,
  fastestLapTriggers,
  incidentTriggers,
  isLeaderTrigger,
  leadChangeTrigger,
  overtakeTriggers,
  pickTrigger,
} from './cameraTriggers.ts';

const { config } = defaultSceneConfig.autoDirector;
/**
 * Cars 0 to 9 may be shown; car 30 in the table below is outside on purpose.
 */
const everyone = new Set(Array.from({ length: 10 }, (_, i) => i));
const now = 50_000;

// The priority is ten times the severity, plus 5 for a caution and 2 for a pile-up: 10 + 5 + 2 =
// 17. A standing car calls only through its caution, 2.5 + 5 = 7.5. The row with 4001 ms lies just
// beyond the time for which news is fresh.
test.each<[string, Partial<DirectorIncident>, number | null]>([
  ['a contact', { kind: 'contact' }, 10],
  ['a pile-up that brings out the yellow', { kind: 'multi', causedCaution: true }, 17],
  ['a spin', { kind: 'spin' }, 5],
  ['a car that runs wide', { kind: 'off' }, 2.5],
  ['a car that stands', { kind: 'stopped' }, null],
  ['a car that stands and brings out the yellow', { kind: 'stopped', causedCaution: true }, 7.5],
  ['a spin that may be none', { kind: 'spin', confidence: 0.49 }, null],
  ['old news', { kind: 'spin', wallTime: now - 4001 }, null],
  ['news from the future', { kind: 'spin', wallTime: now + 1 }, null],
  ['a car that may not be shown', { kind: 'spin', carIdx: 30 }, null],
  ['what had its cut', { kind: 'spin', id: 7 }, null],
])('the camera is called by %s', (_, patch, priority) => {
  const incident: DirectorIncident = { id: 1, carIdx: 2, kind: 'spin', wallTime: now, ...patch };
  const [trigger] = incidentTriggers([incident], everyone, config, now, new Set([7]));
  expect(trigger?.priority ?? null).toBe(priority);
});

// The gaps go back in at each step. 0.6 calls, 0.4 doesn't because the battle was already close,
// 0.7 ends that, and so 0.5 calls again.
test('a battle calls when it gets close, and again only after it was wide', () => {
  let gaps: ReadonlyMap<string, number> = new Map();
  const calls = [1, 0.6, 0.4, 0.7, 0.5].map((minGap) => {
    const found = battleTriggers(
      [{ className: 'GT3', minGap, cars: [{ car: simCar(2) }, { car: simCar(3) }] }],
      gaps,
      everyone,
      config,
    );
    gaps = found.gaps;
    return found.triggers.map(({ carIdx, reason }) => [carIdx, reason]);
  });
  expect(calls).toEqual([[], [[2, 'battle 0.600s']], [], [], [[2, 'battle 0.500s']]]);
});

// The three numbers are the new places of cars 0, 1 and 2, which were at 1, 2 and 3. In [1, 3, 2]
// car 2 has passed car 1. In [2, 3, 1] car 2 gains two places at once, which is not taken for a
// pass. The patches go by car index too.
test.each<[string, [number, number, number], Partial<StandingsCar>[], string[]]>([
  ['one place gained', [1, 3, 2], [], ['pass for P2']],
  ['two places at once', [2, 3, 1], [], []],
  ['a place left by a car in the pits', [1, 3, 2], [{}, { onPitRoad: true }], []],
  ['a place gained in the pits', [1, 3, 2], [{}, {}, { trackLoc: 'approaching-pits' }], []],
])('an overtake: %s', (_, places, patches, reasons) => {
  const before = new Map([
    [0, 1],
    [1, 2],
    [2, 3],
  ]);
  const cars = places.map((position, i) => simCar(i, { position, ...patches[i] }));
  const { triggers, positions } = overtakeTriggers(cars, before, everyone, false);
  expect(triggers.map(({ reason }) => reason)).toEqual(reasons);
  expect(positions.get(1)).toBe(places[1]);
  // The same cars call nothing when overtakes are suppressed.
  expect(overtakeTriggers(cars, before, everyone, true).triggers).toEqual([]);
});

test('a new leader and a fastest lap call, the most urgent car gets the picture', () => {
  const cars = [simCar(0), simCar(1)];
  // Without a known leader before, the first one found is remembered but doesn't call.
  expect(leadChangeTrigger(cars, null, everyone)).toEqual({ trigger: null, leaderIdx: 0 });
  const { trigger } = leadChangeTrigger(cars, 1, everyone);
  expect(trigger).toMatchObject({ carIdx: 0, priority: 6 });

  // Both laps are exactly 4000 ms old, which still counts as fresh; the first has had its cut.
  const laps = [1, 2].map((id) => ({ id, carIdx: 4, wallTime: now - 4000 }));
  const fastest = fastestLapTriggers(laps, everyone, config, now, new Set([1]));
  expect(fastest).toEqual([
    { carIdx: 4, kind: 'fastestLap', priority: 3, reason: 'fastest lap', fastestLapId: 2 },
  ]);

  const all = [...fastest, trigger as CameraTrigger];
  const pick = (current: number | null, lastAt: number) =>
    pickTrigger(all, current, config, lastAt, now)?.carIdx ?? null;
  // The lead change wins with 6 against 3. If its car is already on air, the fastest lap of car 4
  // is next, and 3999 ms after the last trigger nothing may call yet.
  expect([pick(null, 0), pick(0, 0), pick(null, now - 3999)]).toEqual([0, 4, null]);
  const fight = { kind: 'battle', carIdx: 0, priority: 4, reason: '' } as const;
  expect([fight, { ...fight, carIdx: 1 }, ...all].map((one) => isLeaderTrigger(one, cars))).toEqual([
    true,
    false,
    false,
    true,
  ]);
});

/*
 * Runs the topic payloads through buildTopicPayload, as callers get them, so the removal of hidden
 * cars is tested along with the builders. Each case patches an empty snapshot and the default
 * operator data, and everything it doesn't name keeps its default. Covered are the session, the
 * live data and the standings, and the error for an unknown topic.
 */
import { expect, it } from 'vitest';
import type { Topic } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { defaultHubMeta, type HubMeta } from '../hubMeta.ts';
import { buildTopicPayload } from './payloads.ts';

const state = (patch: Partial<SimState>): SimState => ({ ...emptySimState(), ...patch });
const meta = (patch: Partial<HubMeta>): HubMeta => ({ ...defaultHubMeta, ...patch });

// A row holds its title, the patches for snapshot and operator data, what the payload must contain
// and which keys must be missing. Null and a missing key are different answers here, and 0 is a
// value: a wind speed of 0 is sent, one that isn't known has no key.
it.each<[string, Partial<SimState>, Partial<HubMeta>, object, string[]]>([
  [
    'nothing known',
    {},
    {},
    { skies: null, pitLog: null, split: null, raceControl: null, cornerOverrides: null, seriesName: null },
    ['warmup', 'eventEpoch', 'sectorStartPct', 'windSpeedKph', 'gridReady', 'pitLane', 'overtakes', 'sim'],
  ],
  [
    'one sector is none; a display number of the simulator alone',
    { sectorStartPct: [0], eventEpoch: 3, windSpeedKph: 0, warmup: true },
    { displayNumbers: { byCust: {}, bySim: { '07': '7A' } } },
    { eventEpoch: 3, windSpeedKph: 0, warmup: true, displayNumbersBySim: { '07': '7A' } },
    ['sectorStartPct', 'displayNumbers'],
  ],
  [
    'a grid entry of a car that left; a pairing code',
    {
      cars: [simCar(4)],
      gridReady: {
        ready: true,
        reason: null,
        entries: [
          { carIdx: 4, slot: 1 },
          { carIdx: 9, slot: 2 },
        ],
      },
    },
    { dataLink: { active: true, code: '1234' } },
    {
      gridReady: { ready: true, reason: null, entries: [{ carIdx: 4, slot: 1 }] },
      dataLink: { active: true },
    },
    [],
  ],
])('tells absent from unknown in the session: %s', (_, given, operator, expected, absent) => {
  const payload = buildTopicPayload('session', state(given), meta(operator));
  expect(payload).toMatchObject(expected);
  // toMatchObject lets extra keys pass, so the absent ones need a check of their own.
  for (const key of absent) expect(payload).not.toHaveProperty(key);
  // The pairing code must not reach pages in any row; the fallback is for payloads without a
  // dataLink.
  expect(payload.dataLink ?? {}).not.toHaveProperty('code');
});

it('sends the fast data of the cars around the followed one', () => {
  const cars = Array.from({ length: 30 }, (_, carIdx) => simCar(carIdx));
  const places = (given: Partial<SimState>) =>
    buildTopicPayload('liveData', state({ cars, ...given })).cars.map((car) => car.position);
  // Car index 9 is in place 10, so five places either way give 5 to 15. Index 99 is not in the
  // list, which brings the first 11 cars.
  expect(places({ focusedCarIdx: 9 })).toEqual([5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15]);
  expect(places({ focusedCarIdx: 99 })).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11]);
});

it('finds the fastest lap and sector of the race, and names the cause of a caution only under caution', () => {
  // Car 0 has the lowest lap time, but from qualifying, and its sector time of 0 is none. Cars 1
  // and 2 tie at 82 and at 29, and the earlier one in the list wins both.
  const cars = [
    simCar(0, { bestLapTimeSec: 80, bestLapFromQual: true, sectorTimes: [0, 30] }),
    simCar(1, { bestLapTimeSec: 82, sectorTimes: [29, null] }),
    simCar(2, { bestLapTimeSec: 82, sectorTimes: [29, 31] }),
  ];
  const cautionCause = { carIdx: 2 };
  const live = (flag: SimState['flag']) =>
    buildTopicPayload('liveData', state({ cars, flag }), meta({ cautionCause }));
  expect(live('caution')).toMatchObject({
    fastestLap: { carIdx: 1, timeSec: 82 },
    fastestSector: { carIdx: 1, sectorNum: 0, timeSec: 29 },
    cautionCausedBy: cautionCause,
  });
  // The operator data still holds the cause here; the flag alone holds it back.
  expect(live('yellow').cautionCausedBy).toBeNull();
});

it('orders the standings by place without the cars that the operator hides', () => {
  const cars = [
    simCar(0, { position: 999 }),
    simCar(1, { position: 2 }),
    simCar(2, { position: 1 }),
    simCar(3),
  ];
  // The excluded driver "4" is the car with index 3, which is missing below. The others follow by
  // place: 1, 2 and 999.
  const sceneConfig = mergeSceneConfig(defaultHubMeta.sceneConfig, {
    excludedEntities: { drivers: ['4'], classes: [] },
  });
  const { cars: shown } = buildTopicPayload('standings', state({ cars }), meta({ sceneConfig }));
  expect(shown.map((car) => car.carIdx)).toEqual([2, 1, 0]);
});

it('refuses a topic that does not exist', () => {
  // The cast is needed because the type already rules out such a topic; the check at run time is
  // what is tested.
  expect(() => buildTopicPayload('weather' as Topic, emptySimState())).toThrow('Unknown topic: weather');
});

/*
 * Plays short scenes of twelve simulated cars through the incident detector and compares the
 * records that come out with the expected ones. A scene says how single cars depart from steady
 * running; `play` turns that into frames, feeds them in order to one detector state and merges
 * upgrades into the records they belong to. The scenes therefore check how an incident ends up,
 * not how it was first seen. Two whole simulated races then measure how many incidents are found
 * and how many records are true, and the last test covers the choice of track type, mode and
 * surface.
 */
import { expect, test } from 'vitest';
import { runIncidentTrial } from '../../../../tests/lib/incidentTrial.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import { createIncidentState } from './incidentState.ts';
import { incidentMode, incidentPresets, incidentTrackType, surfaceKind } from './incidentTuning.ts';
import { type IncidentFrame, stepIncidents } from './stepIncidents.ts';

const RACING_KPH = 220;
const TRACK_KM = 5;

/** What a car does from the tenth second on: its speed, and anything else of its row. */
type Act = (sec: number) => Partial<StandingsCar> | undefined;

/**
 * Acts are keyed by car index. `frame` gets the same clock as the acts, but from the start of the
 * run, so its seconds are negative for the first ten.
 */
interface Scene {
  acts: Record<number, Act>;
  mode?: 'live' | 'predicted';
  frame?: (sec: number) => Partial<IncidentFrame>;
}

/** Twelve cars two seconds apart, four frames a second; cars 1 and 2 run nose to tail. */
function play({ acts, mode = 'predicted', frame }: Scene) {
  const state = createIncidentState();
  // 0.024 of a 5 km lap is 120 m, about two seconds at 220 km/h. Car 2 is only 0.0001 behind car
  // 1, half a metre, well within the road preset's proximityPct of 0.001.
  const places = Array.from({ length: 12 }, (_, i) => 0.9 - (i === 2 ? 0.0241 : 0.024 * i));
  const log = new Map<number, object>();
  for (let tick = 0; tick < 160; tick++) {
    const sec = tick / 4;
    const cars = places.map((place, i) => {
      // Before the tenth second, and whenever an act returns nothing, the car just keeps racing,
      // which gives the detector forty calm frames first.
      const row = (sec >= 10 && acts[i]?.(sec - 10)) || {};
      // The default replaces only undefined: a speed of null, as in `gone`, stays null and the car
      // keeps its place.
      const { speedKph = RACING_KPH } = row;
      // Share of a lap in a quarter of a second: 220 km/h gives about 0.0031. The sum may pass 1,
      // so the row gets the remainder.
      places[i] = place + (speedKph ?? 0) / 3600 / 4 / TRACK_KM;
      return simCar(i, { ...row, speedKph, lapDistPct: place % 1 });
    });
    const quiet = { suppress: false, beforeStart: false };
    // What the scene's `frame` returns is spread last, so it can replace the flags and even the
    // session time.
    const { added, upgrades } = stepIncidents(
      state,
      { cars, sessionTime: 100 + sec, wallTime: sec * 1000, ...quiet, ...frame?.(sec - 10) },
      mode,
      incidentPresets.road.cfg,
    );
    for (const { id, kind, carIdx, otherCarNumber, count, delta, towed } of added)
      log.set(id, { kind, carIdx, otherCarNumber, count, delta, towed });
    // An upgrade carries no car index, so that is kept from the first entry. The id's place in the
    // map stays, too, and with it the order of the log.
    for (const { id, kind, otherCarNumber, count, delta } of upgrades)
      log.set(id, { ...log.get(id), kind, otherCarNumber, count, delta });
  }
  return [...log.values()];
}

/** Down to a speed within a second, and up again after some time. */
const loses =
  (toKph: number, forSec = 4, row: Partial<StandingsCar> = {}): Act =>
  (sec) =>
    sec < forSec
      ? { speedKph: Math.max(toKph, RACING_KPH - (RACING_KPH - toKph) * sec), ...row }
      : { speedKph: Math.min(RACING_KPH, toKph + 30 * (sec - forSec)) };

/** Gently at first, then hard. */
const brakesFor = (sec: number) => ({
  speedKph: sec < 2 ? RACING_KPH - 20 * sec : Math.max(70, 180 - 80 * (sec - 2)),
});

const all = (act: Act) => Object.fromEntries(Array.from({ length: 12 }, (_, i) => [i, act]));
const gone: Partial<StandingsCar> = { trackLoc: 'not-in-world', speedKph: null };

test.each<[string, Scene, object[]]>([
  ['a spin', { acts: { 5: loses(60, 2) } }, [{ kind: 'spin', carIdx: 5, delta: 2 }]],
  [
    'a contact, which looks like a spin at first',
    { acts: { 1: (sec) => loses(100, 2)(Math.max(0, sec - 0.5)), 2: loses(60, 2) } },
    [{ kind: 'contact', carIdx: 2, otherCarNumber: '2', delta: 4 }],
  ],
  [
    'a car that runs wide',
    { acts: { 5: (sec) => (sec < 2 ? { trackLoc: 'off-track', speedKph: 200 } : undefined) } },
    [{ kind: 'off', carIdx: 5, delta: 1 }],
  ],
  [
    'a car that brakes for a slower one of another class, and passes it later',
    {
      acts: {
        5: () => ({ classId: 2, speedKph: 100 }),
        // From 2.5 s it loses 30 km/h a frame: 220 at 2.5 s, 160 at 3 s, 100 at 3.5 s. It has then
        // closed up from 120 m to under 20 m, and is back at 220 after the seventh second.
        6: (sec) => ({ speedKph: sec < 2.5 || sec > 7 ? RACING_KPH : Math.max(100, 520 - 120 * sec) }),
      },
    },
    [],
  ],
  ['a field that slows down as one', { acts: all(loses(90, 6)) }, []],
  [
    'a spin that the yellow came out for, and cars that slow down for it',
    {
      acts: { 5: loses(60, 2), 7: (sec) => loses(80, 5)(Math.max(0, sec - 2)) },
      // The yellow is out from 1.25 s. Car 7 brakes from 2 s on by 35 km/h a frame, more than the
      // road preset's decelKph of 30, and still must not be reported.
      frame: (sec) => ({ suppress: sec > 1 }),
    },
    [{ kind: 'spin', carIdx: 5, delta: 2 }],
  ],
  [
    'cars that brake for a wreck before the yellow comes out, and stay behind each other',
    {
      acts: {
        4: loses(0, 30),
        // Starts at 2 s, gently, from 220 to 180 by the fourth second, then hard down to 70. The
        // yellow falls into the gentle part, when the car has already begun to slow.
        7: (sec) => brakesFor(Math.max(0, sec - 2)),
        8: (sec) => brakesFor(Math.max(0, sec - 2)),
      },
      frame: (sec) => ({ suppress: sec > 3 }),
    },
    [
      { kind: 'spin', carIdx: 4, delta: 2 },
      { kind: 'stopped', carIdx: 4, delta: 0 },
    ],
  ],
  [
    'a spin that is seen only after the yellow for another car',
    { acts: { 5: loses(60, 2) }, frame: (sec) => ({ suppress: sec > 0.3 }) },
    [{ kind: 'spin', carIdx: 5, delta: 2 }],
  ],
  [
    'a car that stops, and one that may stand in its stall for all that the simulator tells',
    {
      acts: {
        // Only 6.25 km/h a frame, far too gentle for a loss of control, so the standstill is all
        // there is to report.
        4: (sec) => ({ speedKph: Math.max(0, RACING_KPH - 25 * sec) }),
        8: (sec) => ({ speedKph: Math.max(0, RACING_KPH - 25 * sec), pitsUntold: true }),
      },
    },
    [{ kind: 'stopped', carIdx: 4, delta: 0 }],
  ],
  [
    'a car that is brought back to its stall, and one that drives there',
    {
      acts: {
        // Out of the world for 3 s and then in the stall: that is within TOW_MS, so the stop
        // counts as towed. Car 6 comes by way of the pit entry and doesn't.
        5: (sec) => (sec < 3 ? gone : { trackLoc: 'in-pit-stall', speedKph: 0, onPitRoad: true }),
        6: (sec) => ({
          trackLoc: sec < 6 ? 'approaching-pits' : 'in-pit-stall',
          speedKph: 60,
          onPitRoad: true,
        }),
      },
    },
    [
      { kind: 'pit', carIdx: 5, towed: true },
      { kind: 'pit', carIdx: 6 },
    ],
  ],
  [
    'cars that came in, or went, while a replay hid the race',
    {
      acts: { 5: () => ({ trackLoc: 'in-pit-stall', speedKph: 0, onPitRoad: true }), 6: () => gone },
      // The session clock leaps by a minute just as the acts begin, far more than maxTickGapMs,
      // while the service's clock runs on.
      frame: (sec) => (sec < 0 ? {} : { sessionTime: 170 + sec }),
    },
    [],
  ],
  [
    'a car that comes home after the race',
    {
      acts: {
        // The same drive as that of car 6 above, but reportStall adds nothing for a car that has
        // finished.
        5: (sec) => ({
          trackLoc: sec < 6 ? 'approaching-pits' : 'in-pit-stall',
          speedKph: 60,
          onPitRoad: true,
          finish: { status: 'finished', atSessionTimeSec: 100, lap: 16 } as never,
        }),
      },
    },
    [],
  ],
  [
    'a car that is out of the race',
    { acts: { 5: () => ({ ...gone, outOfWorldSec: 110 }) } },
    [{ kind: 'dnf', carIdx: 5 }],
  ],
  ['a driver who leaves practice', { acts: { 5: () => gone } }, []],
  [
    'flags for one car',
    { acts: { 5: (sec) => ({ carFlag: sec < 5 ? 'meatball' : 'black' }) } },
    [
      { kind: 'meatball', carIdx: 5 },
      { kind: 'penalty', carIdx: 5 },
    ],
  ],
  [
    'counted points; a late sum is no incident',
    {
      mode: 'live',
      acts: {
        // The steps are what counts: from 0 to 1 is one point, an "off", and from 1 to 3 two
        // points, a "spin".
        5: (sec) => ({ incidentCount: sec < 2 ? 0 : sec < 4 ? 1 : 3 }),
        // Four points would be a contact, but the surface under the car is read as a wall, and
        // that goes first.
        6: (sec) => ({ incidentCount: sec < 6 ? 0 : 4, trackSurfaceMaterial: 24 }),
        // Seven points at once exceed maxSingleInc, which is 4.
        7: (sec) => ({ incidentCount: sec < 8 ? 2 : 9 }),
      },
    },
    [
      { kind: 'off', carIdx: 5, delta: 1 },
      { kind: 'spin', carIdx: 5, delta: 2 },
      { kind: 'wall', carIdx: 6, delta: 4 },
    ],
  ],
])('the log of %s', (_, scene, expected) => {
  const log = play(scene);
  // toEqual ignores keys that are undefined, so a scene lists only the values that are set.
  expect(log).toEqual(expected);
});

test('a pile-up is one record with all its cars', () => {
  // Each car loses 50 km/h a frame, so 100 within bigOneWindowMs, above the 90 of bigOneDecelKph.
  // Car 3 is some 240 m behind car 2, so nearness alone wouldn't join it to them. They crawl for
  // less than stoppedHoldMs, which would otherwise add records.
  const crash = loses(20, 3);
  const close = { 1: crash, 2: crash, 3: crash };
  const log = play({ acts: close });
  expect(log[0]).toMatchObject({ kind: 'multi', count: 3 });
  expect(log).toHaveLength(1);
});

/** Thousands of snapshots: long on a busy machine. */
const timeout = 60_000;

test('of the incidents of two races nine in ten are found, and nine in ten records are true', {
  timeout,
}, () => {
  const races = (['road', 'oval'] as const).map((event) => runIncidentTrial({ event, seed: 501 }));
  const expected = races.flatMap((race) => race.expected);
  const records = races.flatMap((race) => race.records);
  // Keeps the shares below from resting on a handful of cases.
  expect(expected.length).toBeGreaterThan(30);
  expect(expected.filter(({ record }) => record).length / expected.length).toBeGreaterThanOrEqual(0.9);
  // The counterpart of the share above: a detector that reported everything would pass that one
  // and fail here.
  expect(records.filter(({ isTrue }) => isTrue).length / records.length).toBeGreaterThanOrEqual(0.9);
});

test('the track and the surface decide how cars are read', () => {
  expect(incidentTrackType(' Dirt Oval ', 'Anywhere')).toBe('oval');
  // A category that is given decides alone, whatever the name says; only a blank one, as in the
  // next line, leaves it to the name.
  expect(incidentTrackType('Road', 'Tarrowdale Speedway')).toBe('road');
  expect(incidentTrackType('  ', 'Tarrowdale Speedway')).toBe('oval');
  expect([incidentMode('auto', 1), incidentMode('auto', 2), incidentMode('live', 0)]).toEqual([
    'predicted',
    'live',
    'live',
  ]);
  // Mostly the upper ends of the number ranges, where a shifted limit would show.
  expect([1, 9, 14, 19, 25, null].map(surfaceKind)).toEqual([null, 'gravel', 'grass', 'dirt', 'wall', null]);
});

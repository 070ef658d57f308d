/*
 * Drives the free pass tracker with made-up cars and a clock in quarter seconds, and checks both
 * the events and the car to show. Each test first runs ten seconds under green, so that the laps
 * down are confirmed before the caution begins.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { createFreePassTracker, type FreePassEvent, stepFreePass } from './freePass.ts';

const leader = simCar(0, { lapsCompleted: 10, lapDistPct: 0.5 });
const lapped = (carIdx: number, patch: Partial<SimCar> = {}) =>
  simCar(carIdx, { lapsCompleted: 9, lapDistPct: 0.4, ...patch });

/** Runs four times a second; gives the events with their second. */
function follow() {
  // Tracker and clock live on between the calls, so each run continues where the last one ended.
  const tracker = createFreePassTracker();
  let sessionTime = 0;
  return (seconds: number, caution: boolean, cars: SimCar[]) => {
    const events: (FreePassEvent & { at: number })[] = [];
    for (const end = sessionTime + seconds; sessionTime < end; sessionTime += 0.25) {
      const event = stepFreePass(tracker, {
        sessionKey: '1:0:2',
        sessionKind: 'race',
        sessionTime,
        cars: [leader, ...cars],
        caution,
      });
      if (event) events.push({ ...event, at: sessionTime });
    }
    return { events, published: tracker.published };
  };
}

test('the first car one lap down is foreseen once that has lasted, and let go at the green', () => {
  const run = follow();
  run(10, false, [lapped(1), lapped(2)]);
  expect(run(2, true, [lapped(1), lapped(2)])).toEqual({ events: [], published: null });
  // Car 1 had been the candidate for less than three seconds. Now car 2 is first in line and its
  // own wait starts at zero, so two more seconds latch nobody.
  expect(run(2, true, [lapped(1, { position: 5 }), lapped(2)])).toEqual({ events: [], published: null });
  const { events, published } = run(2, true, [lapped(1, { position: 5 }), lapped(2)]);
  expect(events).toMatchObject([{ event: 'latched', carIdx: 2 }]);
  expect(published).toBe(2);
  const green = run(2, false, [lapped(1), lapped(2)]);
  expect(green).toMatchObject({ events: [{ event: 'cleared', carIdx: 2 }], published: null });
  // The green is told once. A caution in which no car was latched ends without an event.
  expect(run(1, true, []).events.concat(run(1, false, []).events)).toEqual([]);
});

test('a car that fails to qualify for long gives way to the next', () => {
  const run = follow();
  run(10, false, [lapped(1), lapped(2)]);
  expect(run(5, true, [lapped(1), lapped(2)]).published).toBe(1);
  // The black flag lasts two seconds here, one short of what it takes to lose the claim.
  const blink = run(2, true, [lapped(1, { carFlag: 'black' }), lapped(2)]);
  expect(blink.published).toBe(1);
  // The failing time runs on from the two seconds before, so car 1 is dropped after one more. Car
  // 2 then has to wait its own three seconds, which still fit into this run.
  const { events, published } = run(5, true, [lapped(1, { carFlag: 'black' }), lapped(2)]);
  expect(events.map(({ event, carIdx }) => [event, carIdx])).toEqual([
    ['dropped', 1],
    ['latched', 2],
  ]);
  expect(published).toBe(2);
});

test('a car that was waved around in an earlier caution may get the next free pass', () => {
  const run = follow();
  // The mark is there before the caution starts, so it counts as old and doesn't bar the car.
  const waved = lapped(1, { paceFlags: 4 });
  run(10, false, [waved, lapped(2)]);
  expect(run(5, true, [waved, lapped(2)]).published).toBe(1);
});

test('the simulator has the last word, but not with a bit from the caution before', () => {
  const run = follow();
  const old = lapped(3, { paceFlags: 2 });
  run(10, false, [lapped(1), old]);
  expect(run(5, true, [lapped(1), old]).published).toBe(1);
  // Car 3 has had its bit since the green and is passed over; car 2 gets one during the caution.
  // Nine seconds bring just one event, as an award ends the forecast.
  const awarded = run(9, true, [lapped(1), lapped(2, { paceFlags: 2 }), old]);
  expect(awarded).toMatchObject({ events: [{ event: 'awarded', carIdx: 2 }], published: null });
  // The award emptied the latch, so the green names no car.
  expect(run(1, false, [old]).events).toMatchObject([{ event: 'cleared', carIdx: null }]);
});

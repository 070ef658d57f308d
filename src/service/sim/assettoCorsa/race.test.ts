import { expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { AssettoCorsaStandIn } from '../../../../tests/lib/assettoCorsaStandIn.ts';
import { SnapshotBuilder } from '../snapshot/snapshotBuilder.ts';
import { readMessage } from './messages.ts';
import { AssettoCorsaRace } from './race.ts';
import { askForCar, askForSession, sendPositions } from './requests.ts';

const log = { debug: () => {} };

/**
 * `isLost` gets each message with its running number, counted from 1 and through the joining too,
 * and decides whether the race hears it.
 */
function watch(isLost: (bytes: Buffer, count: number) => boolean = () => false) {
  const server = new AssettoCorsaStandIn(10);
  let race = new AssettoCorsaRace({ log, restore: null, configure: () => {} });
  const clock = { ms: 1_000_000, count: 0 };
  const take = (sent: readonly Buffer[]) => {
    let state: SimState | null = null;
    for (const bytes of sent) {
      clock.count += 1;
      const message = isLost(bytes, clock.count) ? null : readMessage(bytes);
      // A message that completes no reading answers null; the last state of the batch is kept, or
      // null if there was none.
      state = (message && race.take(message, clock.ms)) ?? state;
    }
    return state;
  };
  const join = () => {
    take([...server.answer(sendPositions(100)), ...server.answer(askForSession())]);
    for (let slot = 0; slot < 10; slot++) take(server.answer(askForCar(slot)));
  };
  join();
  const step = () => {
    clock.ms += 100;
    // Ten steps make a second, and the session is asked for at each full one: from 1,000,000 ms
    // first at 1,001,000.
    const isSecond = clock.ms % 1000 === 0;
    return take([...server.step(), ...(isSecond ? server.answer(askForSession()) : [])]);
  };
  /** As when the service has crashed. */
  const startAgain = (missedSteps = 0) => {
    // Saved before the missed steps, so the new race starts with findings that are 100 ms older
    // for each of them.
    const restore = race.event?.save(clock.ms) ?? null;
    for (let i = 0; i < missedSteps; i++) {
      clock.ms += 100;
      server.step();
    }
    race = new AssettoCorsaRace({ log, restore, configure: () => {} });
    join();
  };
  return { server, take, step, startAgain };
}

const resultOf = (state: SimState | null | undefined) =>
  state?.cars
    .toSorted((a, b) => a.position - b.position)
    .map((car) => `${car.position} ${car.driverName} ${car.lapsCompleted} ${car.finish?.status}`);

/** At the line, by driver. */
const gapsOf = (state: SimState | null | undefined) =>
  Object.fromEntries(
    (state?.cars ?? []).map(({ driverName, finish }) => [driverName, finish?.gapToWinnerSec ?? Number.NaN]),
  );

test.for([
  ['everything arrives', undefined],
  ['every 50th message is lost', (_: Buffer, count: number) => count % 50 === 0],
] as const)('the race that the server tells is the race that was driven, when %s', ([, isLost]) => {
  const { server, step } = watch(isLost);
  const { weekend } = server;
  const builder = new SnapshotBuilder({ log, useOfficialRows: false });
  const seen = new Set<string>();
  const wrong: string[] = [];
  const laps = new Map<string, number>();
  let [driven, told]: (SimState | null)[] = [null, null];
  for (let state = step(); !weekend.isOver; state = step()) {
    // The truth goes through its builder at every step, even when the race answers nothing.
    driven = builder.build(weekend.frame());
    if (!state) continue;
    told = state;
    seen.add(`${state.sessionKind} ${state.racePhase} ${state.flag}`);
    const places = state.cars.map((car) => car.position).sort((a, b) => a - b);
    const isRunning = state.sessionKind === 'race' && state.racePhase !== 'pre';
    if (isRunning && places.some((place, i) => place !== i + 1))
      wrong.push(`${weekend.time}: places ${places}`);
    for (const { carNumber, lapsCompleted, lapDistPct, gapToLeaderSec } of state.cars) {
      const key = `${state.sessionNum}:${carNumber}`;
      // A lap may be added only just after the line: a higher count beyond half a lap means that
      // it came too early. The first sighting of a car compares with Infinity and never fails.
      if (isRunning && lapsCompleted > (laps.get(key) ?? Infinity) && lapDistPct > 0.5)
        wrong.push(`${weekend.time}: ${carNumber} is a lap too far`);
      if (lapsCompleted < (laps.get(key) ?? 0)) wrong.push(`${weekend.time}: laps of ${carNumber}`);
      if ((gapToLeaderSec ?? 0) < 0) wrong.push(`${weekend.time}: gap of ${carNumber}`);
      laps.set(key, lapsCompleted);
    }
  }
  expect(wrong).toEqual([]);
  // A set keeps the order of first sighting, so this checks the sequence of the phases too.
  expect([...seen]).toEqual([
    'qualifying racing none',
    'race pre none',
    'race racing green',
    'race racing none',
    'race racing white',
    'race checkered checkered',
  ]);
  expect(resultOf(told)).toEqual(resultOf(driven));
  const truth = gapsOf(driven);
  // A driver without a gap gives NaN, which makes the maximum NaN and fails the check.
  const errors = Object.entries(gapsOf(told)).map(([name, sec]) => Math.abs(sec - (truth[name] ?? 0)));
  expect(Math.max(...errors)).toBeLessThan(0.005);
  expect(told).toMatchObject({ trackName: 'Veldmoor - Short Course', airTempC: 17, sessionLapsTotal: 4 });
  expect(told?.trackLengthM).toBeGreaterThan(3500);
});

test('who joins a race late knows its laps once the server has counted one', () => {
  const { server, step } = watch();
  // The race hears none of these steps: `server.step` is called directly, not through `step`.
  while (!server.weekend.race?.isUnderGreen) server.step();
  for (let i = 0; i < 400; i++) server.step();
  const seen = new Set<number | null | undefined>();
  for (let i = 0; i < 600; i++) seen.add(step()?.sessionLapsRemaining);
  // No state yet, then laps unknown, then 4 laps less the leader's 1.
  expect([...seen]).toEqual([undefined, null, 3]);
});

test('a service that starts again while the field waits for the green is in the same session', () => {
  const { step, startAgain } = watch();
  let before = step();
  while (before?.racePhase !== 'pre') before = step();
  startAgain();
  // While a restored race waits for remembered drivers to be seen, it answers nothing.
  let after = step();
  while (!after) after = step();
  const { subSessionId, sessionNum } = before;
  expect(after).toMatchObject({ racePhase: 'pre', subSessionId, sessionNum });
});

test.for(['racing', 'checkered'] as const)(
  'a service that starts again in a race, %s, knows laps and places',
  (phase) => {
    const { server, step, startAgain } = watch();
    const isThere = (state: SimState | null) =>
      state?.sessionKind === 'race' &&
      state.racePhase === phase &&
      state.cars.every((car) => car.lapsCompleted > 0);
    let before = step();
    while (!isThere(before) && !server.weekend.isOver) before = step();
    for (let i = 0; i < 100; i++) before = step() ?? before;
    startAgain(100);
    let after = step();
    // With the step before, these are 3.1 s: longer than the 2 s that a restored race waits for
    // its drivers.
    for (let i = 0; i < 30; i++) after = step() ?? after;
    expect(after?.racePhase).toBe(phase);
    expect(resultOf(after)).toEqual(resultOf(before));
  },
);

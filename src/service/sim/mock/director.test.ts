/*
 * Drives the simulated race through its director, the way an operator would, and checks the
 * snapshots that come out. Time passes only when a test calls `advance` or `skipTo`, so whole
 * races run without waiting. Where a replay must leave no trace, two races with the same options
 * run and are compared, one watched in replay and one left alone. The other tests send chat
 * commands or camera cuts, let the race step on and read the next state.
 */
import { expect, test } from 'vitest';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { createMockDirector } from './director.ts';
import { MockSimulator, type MockSimulatorOptions } from './simulator.ts';

/**
 * Builds a race of 16 cars with its director; `options` come last and may override the cars or the
 * clock, which stands still at 0.
 */
function directed(options: Partial<MockSimulatorOptions> = {}) {
  const log = { debug: () => {}, error: () => {} };
  const mock = new MockSimulator({ log, now: () => 0, cars: 16, ...options });
  let lines: readonly ChatLine[] = [];
  const director = createMockDirector(mock, { onChatLines: (all) => (lines = all), shoot: () => {} });
  // The cast hides the null from before the first state, so tests step the race before they read
  // it.
  const state = () => mock.getSnapshot() as SimState;
  const carWith = (carNumber: string) => state().cars.find((car) => car.carNumber === carNumber);
  return { mock, director, state, carWith, lastLine: () => lines.at(-1) };
}

test('a replay shows the past and changes nothing of the race', { timeout: 60_000 }, () => {
  const watched = directed({ start: 'green' });
  const plain = directed({ start: 'green' });
  watched.mock.advance(30);
  const then = watched.state();
  watched.mock.advance(20);
  const live = watched.state();
  watched.director.replayJumpToSessionTime(then.sessionNum, then.sessionTime);
  // A jump or a cut shows in the snapshot only after the race has stepped again, hence the short
  // advance here and in later tests.
  watched.mock.advance(0.1);
  const replayed = watched.state();
  // The clock is that of the live race, 20 + 0.1 seconds past `then`, although the cars are shown
  // where they were back then.
  expect(replayed).toMatchObject({ replay: { state: 'playing' }, sessionTime: then.sessionTime + 20.1 });
  for (const car of then.cars) {
    const shown = replayed.cars.find((other) => other.carIdx === car.carIdx);
    // The lap count of the race goes on.
    expect(shown?.lapsCompleted).toBe(live.cars.find((other) => other.carIdx === car.carIdx)?.lapsCompleted);
    // A hundredth of a lap leaves room for the 0.1 seconds that the replay has already run on.
    expect(Math.abs((shown?.lapDistPct ?? 0) - car.lapDistPct)).toBeLessThan(0.01);
  }
  watched.director.replaySetSpeed(4, true);
  watched.mock.advance(40);
  watched.director.replaySetSpeed(16);
  // Even if the replay had stood still for the 40 seconds before, it would be 60 behind; ten
  // seconds at 16 times the speed gain 150, so it must arrive at the live race.
  watched.mock.advance(10);
  expect(watched.state().replay).toMatchObject({ state: 'live', framesToLive: 0 });

  // The plain race was not stepped until now. Both are brought to the same moment, so the records
  // may depend neither on the replay nor on how the time was cut into steps.
  plain.mock.skipTo('cooldown');
  watched.mock.skipTo('cooldown');
  const record = ({ cars }: SimState) =>
    cars.map((car) => [car.carNumber, car.pitStopCount, car.stintCount, car.lastPitLap, car.finish]);
  expect(record(watched.state())).toEqual(record(plain.state()));
  expect(watched.state().stintHistory.length).toBe(plain.state().stintHistory.length);
});

test('a race that ends during a replay stands as if it had been watched', { timeout: 60_000 }, () => {
  const options = { event: 'road', start: 'white' } as const;
  const watched = directed(options);
  const plain = directed(options);
  const advance = (sec: number) => {
    for (const { mock } of [watched, plain]) mock.advance(sec);
  };
  advance(60);
  const { sessionNum, sessionTime } = watched.state();
  watched.director.replayJumpToSessionTime(sessionNum, sessionTime - 30);
  // The plain race tells when the end has come, while the other one, stepped along with it, is
  // still in its replay.
  while (plain.state().racePhase === 'racing') advance(1);
  advance(10);
  watched.director.replayGoLive();
  // Those who are home and those still on their way, until all are in.
  for (let sec = 0; sec < 70; sec += 1) {
    advance(1);
    // Compares the order and who is home at each second, but not the gaps themselves, only whether
    // a finished car has one.
    const table = ({ cars }: SimState) =>
      cars.map(({ carIdx, position, finish, intervalSec }) => {
        const isHome = finish?.status === 'finished';
        return { carIdx, position, isHome, hasInterval: !isHome || intervalSec !== null };
      });
    expect(table(watched.state())).toEqual(table(plain.state()));
  }
});

test('the operator cuts by place, by number and to the action', () => {
  const { mock, director, state, carWith } = directed({ start: 'restart' });
  mock.advance(10);
  const focusAfter = (cut: () => void) => {
    cut();
    mock.advance(0.1);
    return state().cars.find((car) => car.carIdx === state().focusedCarIdx);
  };
  expect(focusAfter(() => director.camToPosition(3, 17))?.position).toBe(3);
  expect(state().camGroupNumber).toBe(17);
  // Negative places are special requests: -2 goes to the car in first place, -3 to one that has
  // incidents.
  expect(focusAfter(() => director.camToPosition(-2))?.position).toBe(1);
  expect(focusAfter(() => director.camToPosition(-3))?.incidentCount).toBeGreaterThan(0);
  expect(focusAfter(() => director.camToCarNumber('9'))).toBe(carWith('9'));
  // No car has this number, so the cut is ignored and the focus stays on car 9.
  expect(focusAfter(() => director.camToCarNumber('999'))).toBe(carWith('9'));
  // The group from the first cut has outlived all the cuts that named none.
  expect(state().camGroupNumber).toBe(17);
});

test('race administration acts: a penalty is served, a caution ends with a restart', () => {
  const { mock, director, state, carWith, lastLine } = directed({ start: 'green' });
  mock.advance(5);
  director.sendChatLine('!black #9 D');
  expect(lastLine()).toEqual({ id: 1, line: '!black #9 D', status: 'confirmed' });
  mock.advance(0.1);
  expect(carWith('9')?.carFlag).toBe('black');
  mock.advance(90);
  // The penalty was served within the 90 seconds, and driving through the pits for it does not
  // count as a stop.
  expect(carWith('9')).toMatchObject({ carFlag: 'none', pitStopCount: 0 });

  director.sendChatLine('!black #99');
  expect(lastLine()?.status).toBe('unconfirmed');
  director.sendChatLine('!yellow debris');
  expect(lastLine()?.status).toBe('confirmed');
  // Sent while the field is still forming up, so the later line-up has to put this car behind all
  // others.
  director.sendChatLine('!eol #8');
  mock.advance(1);
  expect(state()).toMatchObject({ flag: 'caution', paceMode: 3 });
  expect(carWith('8')?.paceFlags).toBe(1);
  let grid: SimState | null = null;
  mock.on('tick', (tick) => {
    // Overwritten at each such tick, which leaves the last line-up before the green flag.
    if (tick.oneToGreen) grid = tick;
  });
  mock.skipTo('restart');
  // The cast is needed because TypeScript does not follow the assignment in the callback and takes
  // `grid` to be null here.
  const rows = ((grid as SimState | null)?.cars ?? []).filter((car) => car.paceRow !== null);
  rows.sort((a, b) => (a.paceRow ?? 0) - (b.paceRow ?? 0) || (a.paceLine ?? 0) - (b.paceLine ?? 0));
  // Sorted by row and then by line, the last entry is the very back of the grid.
  expect(rows.at(-1)?.carNumber).toBe('8');
  expect(state().flag).toBe('green');
});

test('no restart is announced on the last lap, nor after the flag', { timeout: 60_000 }, () => {
  const { mock, director, state } = directed({ start: 'restart' });
  mock.advance(1);
  while ((state().sessionLapsRemaining ?? 0) > 3) mock.advance(1);
  director.sendChatLine('!yellow');
  // Lets the caution take effect before the listener is added, so that no green gets into the set.
  mock.advance(0.1);
  const flags = new Set<string>();
  mock.on('tick', ({ oneToGreen, flag }) => flags.add(oneToGreen ? 'one to green' : flag));
  mock.skipTo('cooldown');
  // A set keeps each entry once, in order of first appearance; an announced restart would show up
  // as a third one.
  expect([...flags]).toEqual(['caution', 'checkered']);
});

test('a removed driver is gone until the next session', () => {
  const { mock, director, carWith } = directed({ start: 'green' });
  mock.advance(5);
  director.sendChatLine('!remove #9');
  mock.advance(5);
  expect(carWith('9')).toMatchObject({ trackLoc: 'not-in-world' });
  director.sendChatLine('!advance');
  mock.advance(1);
  expect(carWith('9')?.trackLoc).not.toBe('not-in-world');
});

test('whoever is removed after the flag keeps his result', { timeout: 60_000 }, () => {
  const { mock, director, state, carWith } = directed({ event: 'road', start: 'white' });
  mock.skipTo('cooldown');
  // Keeps the order of the cars in the snapshot too, so the comparison also fails if they are
  // sorted differently after the removal.
  const placesOf = () => state().cars.map(({ position, classPosition }) => [position, classPosition]);
  const places = placesOf();
  const winner = state().cars.find(({ position }) => position === 1);
  director.sendChatLine(`!remove #${winner?.carNumber}`);
  mock.advance(10);
  expect(placesOf()).toEqual(places);
  expect(carWith(winner?.carNumber ?? '')?.finish).toEqual(winner?.finish);
});

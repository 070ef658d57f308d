/*
 * Runs hooks of the tower and the pylon on a fake clock and compares what they return, as text,
 * after changes of props, session or replay and after stretches of time. `watch` mounts a hook in
 * a small component under overridden live topics; `see` then changes the input and `wait` moves
 * the clock. The steps of a test build on one another: the hook's state and the time already spent
 * carry over from call to call, so their order matters.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import { normalizePylonDock } from '#common/domain/scene/ovalPylon/dock.ts';
import { strategy } from '#common/domain/scene/strategy.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { usePitRoadMode } from '../pylon/pylonRowDataMode.ts';
import { usePylonDock } from '../pylon/usePylonDock.ts';
import { useHeldClassId } from './useHeldClassId.ts';
import { usePitDisplay } from './usePitDisplay.ts';
import { usePositionChanges } from './usePositionChanges.ts';
import { useTowerPageRotation } from './useTowerPageRotation.ts';

const { director } = demoTopicPayload;

/** What the hook says, as text, in a session that may change. */
function watch<P extends object>(useIt: (props: P) => unknown, first: P) {
  // Comes before the mount, so that timers which the hook sets in its first render are fake too.
  vi.useFakeTimers();
  vi.setSystemTime(0);
  // `String` makes null read "null" and joins a list with commas, as in "0 down,1 up".
  const Said = ({ props }: { props: P }) => String(useIt(props));
  let props = first;
  let sessionNum = 1;
  let inReplay = false;
  // Reads the variables above at each update, so a new session or replay state reaches the hook
  // through the context, not through its props.
  const draw = () => (
    <LiveDataOverrideContext
      value={{
        session: { ...demoTopicPayload.session, subSessionId: 9, sessionNum },
        director: {
          ...director,
          replay: { ...director.replay, state: inReplay ? 'playing' : 'live' },
        },
      }}
    >
      <Said props={props} />
    </LiveDataOverrideContext>
  );
  const { host, update } = show(draw());
  return {
    // The defaults are read at each call: a session or replay state once given stays until another
    // is named, and props left out of `change` keep their last value.
    async see(change: Partial<P>, session = sessionNum, replay = inReplay) {
      props = { ...props, ...change };
      inReplay = replay;
      sessionNum = session;
      update(draw());
      await rendered();
      return host.textContent;
    },
    async wait(ms: number) {
      // Flushes the renders that the timers cause before the text is read.
      flushSync(() => vi.advanceTimersByTime(ms));
      await rendered();
      return host.textContent;
    },
  };
}

test('pages turn at most once a second, stand at the followed car, and begin again with a session', async () => {
  const turn = (p: { pages: number; homed: boolean }) => useTowerPageRotation(p.pages, 500, p.homed);
  const { see, wait } = watch(turn, { pages: 3, homed: false });
  // The 500 ms asked for are stretched to 1000: page 0 still stands at 999, page 1 comes at 1000,
  // and the third turn wraps from 2 to 0.
  expect([await wait(999), await wait(1), await wait(1000), await wait(1000)]).toEqual(['0', '1', '2', '0']);
  await wait(1000);
  // Homing holds the page that shows, here 1, instead of going back to 0; the new session below
  // does go back.
  expect([await see({ homed: true }), await wait(5000)]).toEqual(['1', '1']);
  expect(await see({ homed: false }, 2)).toBe('0');
});

test('a short visit to another class does not turn the tower', async () => {
  type Seen = { classId: number | null; classes: number[] };
  const held = ({ classId, classes }: Seen) =>
    useHeldClassId(
      classId,
      2000,
      classes.map((id) => ({ classId: id })),
    );
  const { see, wait } = watch<Seen>(held, { classId: 1, classes: [1, 2] });
  // Half of the 2000 ms pass in class 2. The return to class 1 drops that time, so the later visit
  // has to last the full 2000 again.
  await see({ classId: 2 });
  expect(await wait(1000)).toBe('1');
  await see({ classId: 1 });
  expect(await wait(5000)).toBe('1');
  await see({ classId: 2 });
  expect([await wait(1999), await wait(1)]).toEqual(['1', '2']);
  // With no class to follow, the held one stays.
  await see({ classId: null });
  expect(await wait(5000)).toBe('2');
  // A new session takes its class at once, without the 2000 ms.
  expect(await see({ classId: 1 }, 2)).toBe('1');
  // Its last car is in another class now.
  expect(await see({ classId: 2, classes: [2, 3] })).toBe('2');
});

test('places won and lost show for their time; a second change begins it anew', async () => {
  // Arguments are cars in order of place: `field(1, 0, 2)` puts car 1 first and car 0 second.
  const field = (...order: number[]) => order.map((carIdx, index) => simCar(carIdx, { position: index + 1 }));
  const flashes = (p: { cars: StandingsCar[] }) =>
    [...usePositionChanges(p.cars, 5000, false)].map((entry) => entry.join(' ')).sort();
  const { see, wait } = watch(flashes, { cars: field(0, 1, 2) });
  expect(await see({ cars: field(1, 0, 2) })).toBe('0 down,1 up');
  await wait(3000);
  // Car 0 falls again at 3000 ms, so its mark now lasts until 8000. Car 1 keeps its place and its
  // mark ends at 5000.
  expect(await see({ cars: field(1, 2, 0) })).toBe('0 down,1 up,2 up');
  expect(await wait(2000)).toBe('0 down,2 up');
  expect(await wait(3000)).toBe('');
  expect(await see({ cars: field(2, 1, 0) })).toBe('1 down,2 up');
  await wait(5000);
  const noGaps = { gapToWinnerSec: null, intervalSec: null, classIntervalSec: null };
  const finish = { status: 'retired', lapsDown: 1, ...noGaps, source: 'provisional' } as const;
  const afterDisqualification = field(1, 0, 2).map((car) => (car.carIdx === 0 ? { ...car, finish } : car));
  // Car 0 rises too, from third to second, but as a retired car it gets no mark.
  expect(await see({ cars: afterDisqualification }), 'who is out wins nothing').toBe('1 up,2 down');
  const disqualified = field(0, 2, 1).map((car) =>
    car.carIdx === 1 ? { ...car, carFlag: 'dsq' as const } : car,
  );
  // Car 1 still had its "up" from the step before. The disqualification takes it away, and the
  // fall to third adds no "down".
  expect(await see({ cars: disqualified }), 'nor keeps what it has won').toBe('0 up,2 up');
  expect(await see({}, 2)).toBe('');
});

test('the places of a replay are no news, nor are those that come back after it', async () => {
  const field = (...order: number[]) => order.map((carIdx, index) => simCar(carIdx, { position: index + 1 }));
  const flashes = (p: { cars: StandingsCar[] }) =>
    [...usePositionChanges(p.cars, 5000, false)].map((entry) => entry.join(' ')).sort();
  const { see, wait } = watch(flashes, { cars: field(0, 1, 2) });
  await see({ cars: field(1, 0, 2) });
  // The mark of the change just before is still running and goes as the replay begins.
  expect(await see({}, 1, true)).toBe('');
  expect(await see({ cars: field(0, 1, 2) })).toBe('');
  await see({}, 1, false);
  // The live order arrives one step after the replay has ended, so this jump back must not count
  // as a change either.
  expect(await see({ cars: field(1, 0, 2) })).toBe('');
  await wait(2000);
  expect(await see({ cars: field(1, 2, 0) })).toBe('0 down,2 up');
});

test('the next session shows no pit times of the last one', async () => {
  const slot = (p: { cars: StandingsCar[] }) => usePitDisplay(p.cars).get(0)?.kind ?? '';
  const parked = [simCar(0, { onPitRoad: true, pitTimeSec: 40, pitBoxTimeSec: 30 })];
  const { see } = watch(slot, { cars: parked });
  expect(await see({ cars: [simCar(0)] })).toBe('out');
  await see({ cars: parked });
  // The session changes while the car is still parked. Its leaving then falls into session 2 and
  // would read "out", as above, if the earlier visit were kept.
  await see({}, 2);
  expect(await see({ cars: [simCar(0)] })).toBe('');
});

test('a fired card of the dock leaves after its time, at once for a held one, and never comes back from before', async () => {
  const dock = (settings: object) => ({
    dock: normalizePylonDock({ items: ['pitStops', 'telemetry'], holdSec: 8, ...settings }),
  });
  const fire = (nonce: number) => ({ kind: 'pitStops', nonce });
  const card = (p: ReturnType<typeof dock>) => {
    const shown = usePylonDock({ ...p, reduced: false });
    return shown && `${shown.kind}${shown.exiting ? ' leaves' : ''}`;
  };
  const { see, wait } = watch(card, dock({ fire: fire(1) }));
  // A fire that is already there at the mount counts as old; the change to nonce 2 brings the
  // card.
  expect(await wait(10)).toBe('null');
  expect(await see(dock({ fire: fire(2) }))).toBe('pitStops');
  expect([await wait(7999), await wait(1), await wait(300)]).toEqual(['pitStops', 'pitStops leaves', 'null']);
  await see(dock({ fire: fire(3) }));
  expect(await see(dock({ fire: fire(3), held: 'telemetry' }))).toBe('telemetry');
  // Fire 3 had time left when the held card replaced it, yet it doesn't return once that card is
  // let go.
  expect(await see(dock({ fire: fire(3) }))).toBe('telemetry leaves');
  await wait(300);
  await see(dock({ fire: fire(4) }));
  // Taking its kind out of the items ends a card before its 8 seconds are over.
  expect(await see(dock({ fire: fire(4), items: ['telemetry'] }))).toBe('pitStops leaves');
});

test('places won on pit road stay for a while after the round of stops; an old round never shows', async () => {
  const { pitCycle } = strategy.fallback;
  const onOpen = { ...pitCycle, actions: { ...pitCycle.actions, onOpen: 'pitRoadMode' } } as const;
  const cycle = (seq: number, state: PitCycleView['state'], closedAtLap: number | null = null) =>
    ({ seq, state, closedAtLap }) as PitCycleView;
  const mode = (p: { cycle: PitCycleView }) =>
    usePitRoadMode(p.cycle, 20, { enabled: true, holdSec: 20 }, onOpen);
  const { see, wait } = watch(mode, { cycle: cycle(1, 'closed', 18) });
  // Round 1 was closed before the mount, so it starts no hold. Round 2 is seen open first and gets
  // its 20 seconds after closing.
  expect(await wait(10)).toBe('false');
  expect(await see({ cycle: cycle(2, 'open') })).toBe('true');
  expect(await see({ cycle: cycle(2, 'closed', 20) })).toBe('true');
  expect([await wait(19_999), await wait(1)]).toEqual(['true', 'false']);
});

/*
 * Runs the show-caller on the mock simulator. The first two tests pass its states to an engine
 * through `step` and compare what the engine tells with another source: a judge that reads last
 * lap times alone, or the bests from before a restart. The last test drives the whole runtime with
 * show-caller faults switched on and checks that the race is still published. A tick listener has
 * to be attached before the `skipTo` or `advance` it should hear, as the ticks run within those
 * calls.
 */
import { expect, test } from 'vitest';
import type { LapResult, ShowcallerSnapshot } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { createMockSimulator } from '../../sim/mock/createMockSimulator.ts';
import { defaultHubMeta } from '../hubMeta.ts';
import { ShowcallerBestsStore } from './bestsStore.ts';
import { ShowcallerEngine } from './engine.ts';

const log = { debug() {}, info() {}, warn() {}, error() {} };
const settings = mergeSceneConfig(defaultHubMeta.sceneConfig, { showcaller: { enabled: true } }).showcaller;

function openQualifying(event: string, seed = 1) {
  const options = { log, port: 0, profileFolder: '', mode: 'demo', start: 'practice' } as const;
  return createMockSimulator({ ...options, event, seed }).telemetry;
}

function step(engine: ShowcallerEngine, state: SimState) {
  engine.step({ state, live: true, settings, powerSaver: false, rostered: null });
}

/** Judges every lap by the simulator's own lap times alone. */
function createJudge() {
  const verdicts = new Map<string, LapResult['kind']>();
  const lastSecs = new Map<number, number | null>();
  const bests = new Map<number, number>();
  return {
    verdicts,
    see({ cars, racePhase }: SimState) {
      // A lap is posted when the last lap time differs from the one seen before, so further ticks
      // don't judge it again. A car not seen yet counts as one without a time.
      const posted = cars.filter((car) => car.lastLapTimeSec !== (lastSecs.get(car.carIdx) ?? null));
      for (const { carIdx, lastLapTimeSec: sec } of posted) lastSecs.set(carIdx, sec);
      const improved = posted.filter(
        (car) => (car.lastLapTimeSec ?? 0) < (bests.get(car.carIdx) ?? Infinity),
      );
      // Copied before the new bests go in: only this tells a first time from an improved one.
      const before = new Map(bests);
      // The whole tick goes in before a lap is judged, so cars that post together are measured
      // against each other: of 50.1 and 50.0 in one tick, just the second is pole.
      for (const { carIdx, lastLapTimeSec } of improved) bests.set(carIdx, lastLapTimeSec ?? 0);
      for (const { carIdx, classId, lastLapTimeSec } of posted) {
        const rivals = cars.filter((car) => car.classId === classId && car.carIdx !== carIdx);
        const fastest = Math.min(...rivals.map((car) => bests.get(car.carIdx) ?? Infinity));
        // Against a rival best of 50 s the limit below is 53.5 s. A lap that beats the rivals is
        // measured against itself and so passes.
        const sec = lastLapTimeSec ?? 0;
        // Nobody tries on the way in, and the session is over before the last laps are judged.
        if (sec > 1.07 * Math.min(sec, fastest) || racePhase === 'cooldown') continue;
        const isBetter = improved.some((car) => car.carIdx === carIdx);
        // Beating the rivals is not enough. A car with a best of 49.0 that laps in 49.5 against
        // rivals at 50.0 gets 'pole' here, but 'none' in the next line.
        const better = sec < fastest ? 'pole' : before.has(carIdx) ? 'improved' : 'first';
        verdicts.set(`${carIdx}: ${sec.toFixed(4)}`, isBetter ? better : 'none');
      }
    },
  };
}

test.each([
  ['oval', 0],
  ['road', 0],
  ['oval', 9],
])('tells of every lap on the %s what it achieved, with best laps posted %i s late', (event, lateSec) => {
  const mock = openQualifying(event, 2);
  const judge = createJudge();
  const told = new Map<string, LapResult['kind']>();
  const heard = new Set<number>();
  const engine = new ShowcallerEngine(
    ({ qualifying }) => {
      for (const { carIdx, result } of qualifying?.cars ?? []) {
        // Snapshots repeat a result, so its number tells whether it was heard. A pending one is
        // not marked as heard, or its final verdict would be missed.
        if (!result || result.kind === 'pending' || heard.has(result.seq)) continue;
        heard.add(result.seq);
        told.set(`${carIdx}: ${result.lapTime.toFixed(4)}`, result.kind);
      }
    },
    { log, now: Date.now },
  );
  // `sec` is the best lap that the engine is shown, `next` the changes still waiting, oldest
  // first.
  const shown = new Map<number, { sec: number | null; next: { sec: number | null; at: number }[] }>();
  /** The same field with its best laps as they were some seconds ago. */
  const heldBack = (state: SimState) => ({
    ...state,
    cars: state.cars.map((car) => {
      const { carIdx, bestLapTimeSec: sec } = car;
      const memory = shown.get(carIdx) ?? { sec, next: [] };
      shown.set(carIdx, memory);
      // Compared with the newest waiting change, or with the shown time if none waits; otherwise
      // one change would be queued again on each tick until it is due.
      if (sec !== (memory.next.at(-1) ?? memory).sec)
        memory.next.push({ sec, at: state.sessionTime + lateSec });
      // With 9 s of delay, a best lap first seen at 100 s is shown from 109 s. With no delay it is
      // queued and taken out in the same tick.
      while (memory.next[0] && memory.next[0].at <= state.sessionTime)
        memory.sec = memory.next.shift()?.sec ?? null;
      return { ...car, bestLapTimeSec: memory.sec };
    }),
  });
  mock.on('tick', (state) => {
    if (state.sessionKind !== 'qualifying') return;
    judge.see(state);
    step(engine, heldBack(state));
  });
  mock.skipTo('grid');

  // All four verdicts have to occur, or the comparison below could pass on laps that prove little.
  expect(new Set(judge.verdicts.values())).toEqual(new Set(['pole', 'first', 'improved', 'none']));
  // Looks up just the laps that the judge ruled on, so what the engine says of the others doesn't
  // matter. A lap it never told of gives undefined and fails.
  expect(Object.fromEntries([...judge.verdicts].map(([lap]) => [lap, told.get(lap)]))).toEqual(
    Object.fromEntries(judge.verdicts),
  );
});

test('a restart in the middle of qualifying keeps the bests, and a session that starts again drops them', async () => {
  const folder = tempFolder();
  const mock = openQualifying('oval');
  const start = async () => {
    const store = await ShowcallerBestsStore.open(folder, log);
    const engine = new ShowcallerEngine(() => {}, { log, now: Date.now });
    engine.setStore(store);
    return { store, engine };
  };
  // Reassigned later: the listener below reads `engine` anew on each tick, and so feeds the second
  // engine without being attached again.
  let { store, engine } = await start();
  mock.on('tick', (state) => step(engine, state));
  mock.skipTo('qualifying');
  mock.advance(30);
  const bests = ({ qualifying }: ShowcallerSnapshot) => ({
    classes: qualifying?.classes,
    cars: qualifying?.cars.map((car) => car.best),
  });
  const before = bests(engine.snapshot());
  expect(before.classes?.flatMap((one) => one.splits)).toEqual(Array(6).fill(expect.any(Number)));

  // Awaited before the second start, which opens a store on the same folder.
  await store.dispose();
  ({ store, engine } = await start());
  // A single tick, too short to set these bests anew: they have to come from the store.
  mock.advance(0.1);
  expect(bests(engine.snapshot())).toEqual(before);
  // A driver's own best sectors are needed to tell what a sector gained.
  let deltas = 0;
  mock.on('tick', () => {
    const cars = engine.snapshot().qualifying?.cars ?? [];
    deltas += cars.filter((car) => car.deltas.some((delta) => delta !== null)).length;
  });
  mock.advance(45);
  expect(deltas).toBeGreaterThan(0);

  const again = mock.getSnapshot() as SimState;
  // The same session with its clock back at 1 s stands for one that starts again.
  step(engine, { ...again, sessionTime: 1 });
  expect(bests(engine.snapshot()).classes?.[0]?.splits).toEqual([null, null, null]);
  await store.dispose();
});

test('faults in the show-caller clear its graphics and leave the race alone', async () => {
  const { runtime, mock, lines } = await openRuntime({
    race: { start: 'practice', cars: 6 },
    env: { bind: '127.0.0.1', originGuard: 'block', showcallerFaults: true },
  });
  runtime.hub.setSceneConfig({ showcaller: { enabled: true } });
  const { publisher } = runtime.hub;
  const told: (ShowcallerSnapshot & { at: number })[] = [];
  runtime.hub.onShowcaller((snapshot) =>
    told.push({ ...snapshot, at: publisher.latestState()?.sessionTime ?? 0 }),
  );
  let ticks = 0;
  mock.on('tick', (state) => {
    ticks += 1;
    // Holds for the ticks with a fault too: the race state is out before this listener runs.
    expect(publisher.latestState()?.sessionTime).toBe(state.sessionTime);
  });
  mock.advance(125);
  expect(ticks).toBe(1250);
  // A reset is recognised by a snapshot without qualifying.
  const resets = told.filter((snapshot) => !snapshot.qualifying);
  expect(resets.map(({ faults }) => faults?.resets)).toEqual([1, 2]);
  expect(resets.map(({ at }) => Math.floor(at))).toEqual([60, 120]);
  // The second reset came at 120 s, so five seconds have to be enough to bring all six cars back.
  expect(told.at(-1)?.qualifying?.cars).toHaveLength(6);
  expect(told.at(-1)?.faults?.resets).toBe(2);
  // Far fewer lines than ticks: a lasting fault must not fill the log.
  expect(lines.filter((line) => line === 'showcaller-step-failed').length).toBeLessThanOrEqual(4);
});

/*
 * Runs hooks inside tiny components whose rendered text or recorded changes show what the hook
 * did. Live data comes from a context filled with the demo payload and a few changed fields, and
 * the scene from a small store in memory. Each hook remembers something between renders, so the
 * tests update one mounted tree step by step, and a step is meaningful only after those before it.
 * `flushSync` makes React finish its work before the result is read.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { ReplayState } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitCycleView } from '#common/domain/live/raceRecords.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { type SceneStore, SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { useRaceInfoAutoShow } from '../boards/useRaceInfoAutoShow.ts';
import { useFinalLapCue } from './finalLapCue.ts';
import { useStayedOutReveal } from './stayedOutReveal.ts';
import { useGapHistory } from './useGapHistory.ts';
import { useStaleFreePassBits } from './useStaleFreePassBits.ts';

const sample = (fields: Partial<SessionPayload>) => ({ session: { ...demoTopicPayload.session, ...fields } });

test('the board of who stayed out goes after its time, never under three seconds', async () => {
  // Comes before the first render, so that the timer of the hook runs on the fake clock.
  vi.useFakeTimers();
  const { actions } = defaultSceneConfig.strategy.pitCycle;
  // The hold of 1 second is below the floor on purpose: the board must still be there after 2
  // seconds and gone after 3.
  const settings = { ...actions, onClose: 'stayedOut', stayedOutHoldSec: 1 } as const;
  const cycle = (seq: number, state: 'open' | 'closed') => ({ seq, state, greenLaps: 0 }) as PitCycleView;
  const Board = ({ pitCycle }: { pitCycle?: PitCycleView }) =>
    useStayedOutReveal(pitCycle, settings) ? 'shown' : 'hidden';
  const { host, update } = show(<Board />);
  const see = (pitCycle: PitCycleView, text: string) => {
    update(<Board pitCycle={pitCycle} />);
    // Tries again until the text fits, as the hook may settle only in a later render.
    return vi.waitFor(() => expect(host.textContent).toBe(text));
  };
  // The page came up late: the run of stops was over before its first data.
  await see(cycle(2, 'closed'), 'hidden');
  // An open run shows nothing yet, but seeing it open is what lets the next closed one count as
  // news.
  await see(cycle(3, 'open'), 'hidden');
  await see(cycle(4, 'closed'), 'shown');
  // The timer changes state outside an event of React, so without `flushSync` the text could still
  // be the old one.
  flushSync(() => vi.advanceTimersByTime(2000));
  expect(host.textContent).toBe('shown');
  flushSync(() => vi.advanceTimersByTime(1000));
  expect(host.textContent).toBe('hidden');
});

test('marks that cars had before the caution stay old ones until it is over', () => {
  const car = (carIdx: number, paceFlags: number) => ({ carIdx, paceFlags }) as StandingsCar;
  function Marks({ flag, cars }: { flag: 'green' | 'caution' | undefined; cars: StandingsCar[] }) {
    const { freePass, waveAround } = useStaleFreePassBits(flag, cars);
    return `${[...freePass]}/${[...waveAround]}`;
  }
  // The value 2 ends up in `freePass` and 4 in `waveAround`; car 3 has no mark.
  const before = [car(1, 2), car(2, 4), car(3, 0)];
  const { host, update } = show(<Marks flag="green" cars={before} />);
  const see = (flag: 'green' | 'caution' | undefined, cars: StandingsCar[]) => {
    update(<Marks flag={flag} cars={cars} />);
    return host.textContent;
  };
  expect(see('caution', before)).toBe('1/2');
  // Car 2 has lost its mark and so is no longer an old case. Car 3 got its mark during the
  // caution, so it is a new one and stays out.
  expect(see('caution', [car(1, 2), car(2, 0), car(3, 2)])).toBe('1/');
  // A moment without flag or cars must not wipe the memory, or car 1's old mark would pass for a
  // new one afterwards.
  expect(see(undefined, [])).toBe('1/');
  expect(see('green', before)).toBe('/');
});

test('gaps from before a caution are forgotten, and a replay of earlier laps changes none', () => {
  const Laps = ({ lap }: { lap: number }) => {
    const cars = [{ carIdx: 1, lapsCompleted: lap, gapToLeaderSec: 9 }] as StandingsCar[];
    // The number of samples stands for the history: it grows by one with a counted lap and is 0
    // after it was forgotten.
    return useGapHistory(cars).samples.get(1)?.length ?? 0;
  };
  const { host, update } = show(null);
  const see = (lap: number, flag: 'green' | 'caution', state: ReplayState = 'live') => {
    const { liveData, director } = demoTopicPayload;
    const live = {
      liveData: { ...liveData, flag },
      director: { ...director, replay: { ...director.replay, state } },
    };
    update(
      <LiveDataOverrideContext value={live}>
        <Laps lap={lap} />
      </LiveDataOverrideContext>,
    );
    return host.textContent;
  };
  // Array items are evaluated from left to right, so these are three renders in a row. Lap 1 only
  // gives the starting point.
  expect([see(1, 'green'), see(2, 'green'), see(3, 'green')]).toEqual(['0', '1', '2']);
  // The caution empties the history, and lap 5 is a new starting point, so the first sample after
  // it comes with lap 6.
  expect([see(4, 'caution'), see(5, 'green'), see(6, 'green')]).toEqual(['0', '0', '1']);
  // The replayed laps 3 and 4 are not fed. Going back from lap 6 would otherwise clear the
  // samples; instead lap 7 adds the second one.
  expect([see(3, 'green', 'playing'), see(4, 'green', 'playing'), see(7, 'green')]).toEqual(['1', '1', '2']);
});

test('the last lap is known by the laps to go', () => {
  // The fallback text makes a hook without an answer visible, so both results can be read from one
  // string.
  const Lap = ({ enabled }: { enabled: boolean }) => useFinalLapCue('green', enabled) ?? 'none at all';
  const race = { sessionKind: 'race', racePhase: 'racing', sessionLapsRemaining: 1 } as const;
  const { host } = show(
    <LiveDataOverrideContext value={sample(race)}>
      <Lap enabled /> <Lap enabled={false} />
    </LiveDataOverrideContext>,
  );
  expect(host.textContent).toBe('cue none at all');
});

test('the race information comes up once before a race, unless the grid is on, and leaves at the start', () => {
  const sent: unknown[] = [];
  // Mounts the hook with its own store and returns a function that turns the session to racing.
  // `sent` is shared by the calls, so it shows what they changed in total.
  function open(patch: Parameters<typeof mergeSceneConfig>[1], fields: Partial<SessionPayload> = {}) {
    let config = mergeSceneConfig(defaultSceneConfig, {
      features: { 'race-info': true },
      raceInfo: { autoAtPreRace: true },
    });
    config = mergeSceneConfig(config, patch);
    const changed = new Set<() => void>();
    const store: SceneStore = {
      read: () => config,
      subscribe: (listener) => {
        changed.add(listener);
        return () => changed.delete(listener);
      },
      // Works like a real round trip: the change is recorded, merged and announced, so the hook
      // sees the effect of its own change in its next render.
      change(change) {
        sent.push(change);
        config = mergeSceneConfig(config, change);
        for (const listener of changed) listener();
        return true;
      },
    };
    const Auto = () => useRaceInfoAutoShow() ?? null;
    const race = { sessionKind: 'race', racePhase: 'pre', subSessionId: 9, sessionNum: 2 } as const;
    const page = (changes: Partial<SessionPayload>) => (
      <SceneStoreContext value={store}>
        <LiveDataOverrideContext value={sample({ ...race, ...changes })}>
          <Auto />
        </LiveDataOverrideContext>
      </SceneStoreContext>
    );
    const { update } = show(page(fields));
    // Runs the effects still waiting after the first render, and with them the change the hook may
    // send.
    flushSync(() => {});
    return () => flushSync(() => update(page({ racePhase: 'racing' })));
  }
  open({ grid: { active: true } });
  // The key joins `subSessionId` 9 and `sessionNum` 2. As it is already stored, this session has
  // had its turn.
  open({ raceInfo: { autoFiredFor: '9:2' } });
  open({}, { racePhase: 'racing' });
  // An active grid, a stored key and a race under way each keep the information from coming up.
  expect(sent).toEqual([]);
  const start = open({});
  expect(sent).toEqual([{ raceInfo: { active: true, autoFiredFor: '9:2' } }]);
  start();
  // The start only takes the information off; the stored key stays, so it can't come up again for
  // the same session.
  expect(sent.slice(1)).toEqual([{ raceInfo: { active: false } }]);
});

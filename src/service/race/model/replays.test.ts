/*
 * Runs the same mock race twice, once with thirty replays shown on the way and once without, and
 * expects equal counts. `drive` has the mock simulator hand each tick to a race model, and
 * `countsOf` reduces the model's latest state to the values compared. Both runs advance by the
 * same steps, so that a difference points to the replays.
 */
import { expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { MockSimulator } from '../../sim/mock/simulator.ts';
import { RaceModel } from './raceModel.ts';

const REPLAYS = 30;
/**
 * A round advances 9 s and then 17 - 9 = 8 s, whether or not a replay is shown, so both runs are
 * read at the same moments.
 */
const EVERY_SEC = 17;
const REPLAY_SEC = 9;

/** The counts of a race just before each of the thirty moments; `withReplays` the operator then shows one. */
function drive(withReplays: boolean): Record<string, unknown>[] {
  const mock = new MockSimulator({
    log: { debug() {}, error() {} },
    now: () => 1_700_000_000_000,
    start: 'green',
  });
  const model = new RaceModel({ sink: () => {}, hasReaders: () => false, log: () => {} });
  mock.on('tick', (state) => model.setState(state));
  mock.advance(3);
  return Array.from({ length: REPLAYS }, () => {
    if (withReplays) mock.deck.seek(mock.tape, mock.deck.frame(mock.tape) - 360);
    mock.advance(REPLAY_SEC);
    mock.deck.goLive();
    mock.advance(EVERY_SEC - REPLAY_SEC);
    return countsOf(model.latestState());
  });
}

function countsOf(state: SimState | null): Record<string, unknown> {
  const { cars = [], raceStats, cautionCount, pitLog = [], raceControl } = state ?? {};
  // Cues of these two kinds aren't compared: they may differ between the runs without failing the
  // test.
  const calls = raceControl?.cues.filter(({ kind }) => kind !== 'localYellow' && kind !== 'sectorClear');
  return {
    cautionCount,
    raceStats,
    calls: calls?.map(({ kind, sessionTime }) => `${kind} at ${Math.round(sessionTime)} s`),
    stops: pitLog.map(({ carIdx, entryLap, exitLap }) => [carIdx, entryLap, exitLap]),
    cars: cars.map((car) => [
      car.carNumber,
      `${car.pitStopCount} stops`,
      `stint ${car.stintCount}`,
      `${car.lapsCompleted} laps`,
      `best ${car.bestLapTimeSec}`,
    ]),
  };
}

test('after each of thirty replays all counts are those of a race without one', { timeout: 60_000 }, () => {
  expect(drive(true)).toEqual(drive(false));
});

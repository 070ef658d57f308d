// A whole simulated race under the automatic director: every cut that a viewer would see.
import { isCautionFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { finishSeen } from '#common/race/raceStates.ts';
import type { IncidentRecord } from '../../src/common/race/incidents/incidentRecords.ts';
import { createIncidentState } from '../../src/common/race/incidents/incidentState.ts';
import { incidentPresets, incidentTrackType } from '../../src/common/race/incidents/incidentTuning.ts';
import { stepIncidents } from '../../src/common/race/incidents/stepIncidents.ts';
import { freshFastestLapState, stepFastestLap } from '../../src/common/race/stepFastestLap.ts';
import { newDirectorMemory, noteCut } from '../../src/pages/logic/director/directorMemory.ts';
import { type DirectorCut, stepDirector } from '../../src/pages/logic/director/stepDirector.ts';
import type { Happening, Mishap } from '../../src/service/sim/mock/mishaps.ts';
import { MockSimulator } from '../../src/service/sim/mock/simulator.ts';

export interface ShownCut extends DirectorCut {
  /** Session seconds. */
  time: number;
  /**
   * Place of the car at the moment of the cut; 0 if it isn't in the standings.
   */
  position: number;
}

export interface DirectedRace {
  cuts: ShownCut[];
  happened: readonly Happening[];
  /** How far the car on air was behind the winner when he crossed the line, in seconds. */
  finishGapSec: number | null;
  /** When the picture ended. */
  endedAt: number;
  fieldSize: number;
}

/** What is on air at one moment. */
export interface ShownFrame {
  /** Session seconds. */
  time: number;
  cars: readonly StandingsCar[];
  carIdx: number | null;
  /**
   * Green-flag racing: false before the start, under caution and once the winner has finished.
   */
  isRacing: boolean;
}

/**
 * Runs the race to its end before it returns. Each tick passes through incidents, fastest laps and
 * the director, in that order, because the director's view is built from the first two. `watch`
 * sees each frame, also those without a cut.
 */
export function directRace(
  settings: AutoDirector,
  race: { event: 'oval' | 'road'; seed: number; cars?: number; mishaps?: readonly Mishap[] },
  watch: (frame: ShownFrame) => void = () => {},
): DirectedRace {
  const mock = new MockSimulator({
    log: { debug() {}, error() {} },
    // A fixed time, so the outcome doesn't depend on when the test runs.
    now: () => 1_700_000_000_000,
    start: 'grid',
    ...race,
  });
  // This and the next two carry over from frame to frame. Each call makes its own, so one race
  // can't affect another.
  const memory = newDirectorMemory();
  const detector = createIncidentState();
  const laps = freshFastestLapState();
  let incidents: IncidentRecord[] = [];
  let fastestLaps: ReturnType<typeof stepFastestLap> = [];
  const cuts: ShownCut[] = [];
  let finishGapSec: number | null = null;
  let endedAt = 0;
  let nextFrame = 0;

  function tick(state: SimState): void {
    if (state.sessionKind !== 'race' || state.sessionTime < nextFrame) return;
    // Thins the ticks to four frames a second on average. With ticks a tenth apart, frames fall at
    // 10.0, 10.2, 10.4 and 10.7. The lower bound of `sessionTime - 0.1` prevents a burst of frames
    // after a gap.
    nextFrame = Math.max(nextFrame, state.sessionTime - 0.1) + 0.25;
    const { cars, sessionTime, flag, racePhase } = state;
    // Race time in milliseconds stands in for the wall clock, so waiting times hold however fast
    // the simulation runs.
    const now = sessionTime * 1000;
    const { cfg } = incidentPresets[incidentTrackType(state.trackCategory, state.trackName)];
    const suppress = isCautionFlag(flag) || flag === 'yellow';
    const beforeStart = racePhase === 'pre';
    const { added, upgrades } = stepIncidents(
      detector,
      { cars, sessionTime, wallTime: now, suppress, beforeStart },
      'predicted',
      cfg,
    );
    // Newest first. Upgrades are laid over records with the same id, including those added just
    // now; a record without one stays as it was.
    incidents = [...added, ...incidents].map((one) => ({
      ...one,
      ...upgrades.find(({ id }) => id === one.id),
    }));
    fastestLaps = [...stepFastestLap(laps, cars, sessionTime, now), ...fastestLaps];
    const view = {
      standings: cars,
      focusedCarIdx: memory.currentCarIdx,
      inReplay: false,
      isOperatorsShot: false,
      sessionKind: state.sessionKind,
      flag,
      startLight: state.startLight !== 'none',
      oneToGreen: state.oneToGreen,
      radioTransmitCarIdx: state.radioTransmitCarIdx,
      lapsRemaining: state.sessionLapsRemaining,
      timeRemainingSec: state.sessionTimeRemainingSec,
      finalLap: flag === 'white',
      incidents,
      fastestLaps,
      fastestSectors: [],
    };
    const { cut } = stepDirector(memory, view, settings, now);
    endedAt = sessionTime;
    if (finishSeen(cars)) {
      // Kept from the first frame after the finish that has a gap. The car is the one on air
      // before this frame's cut, as noteCut() comes later.
      finishGapSec ??= cars.find(({ carIdx }) => carIdx === memory.currentCarIdx)?.gapToLeaderSec ?? null;
    }
    const isRacing = racePhase === 'racing' && !isCautionFlag(flag) && !finishSeen(cars);
    // The cut isn't noted yet at this point, so its car takes precedence over the one in memory.
    watch({ time: sessionTime, cars, carIdx: cut?.carIdx ?? memory.currentCarIdx, isRacing });
    if (!cut) return;
    noteCut(memory, cut.carIdx, cut.situation, settings, isCautionFlag(flag), now);
    const position = cars.find(({ carIdx }) => carIdx === cut.carIdx)?.position ?? 0;
    cuts.push({ ...cut, time: sessionTime, position });
  }

  // Has to come before the race is moved on, or the first ticks would go unseen.
  mock.on('tick', tick);
  mock.advance(1);
  mock.skipTo('cooldown');
  return {
    cuts,
    happened: mock.weekend.race?.happened ?? [],
    finishGapSec,
    endedAt,
    fieldSize: mock.getFieldSize(),
  };
}

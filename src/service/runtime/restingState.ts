// What pages show once the telemetry has been away for long: results, podium and points of a race that is over, or nothing.
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { finishSeen, raceIsOver } from '#common/race/raceStates.ts';

/** Cars that are home have left the track; what was live of the session is gone. */
export function restingState(last: SimState | null): SimState {
  if (!last) return emptySimState();
  const { sessionKind, racePhase, flag, cars } = last;
  if (!raceIsOver(sessionKind, racePhase, flag, finishSeen(cars))) return emptySimState();
  return {
    ...last,
    racePhase: 'cooldown',
    focusedCarIdx: null,
    focusedCarTelemetry: null,
    radioTransmitCarIdx: null,
    cars: cars.map(parked),
  };
}

function parked(car: SimCar): SimCar {
  const still = { ...car, speedKph: null, gear: null, rpm: null };
  return car.finish ? { ...still, trackLoc: 'not-in-world', onPitRoad: false } : still;
}

import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { carByIdx } from '#common/race/carTables.ts';

export interface RelativeWindow {
  /** From the one furthest ahead to the one furthest behind. */
  cars: StandingsCar[];
  focus: StandingsCar | null;
}

/** The followed car and up to `perSide` cars before and after it: on the road, or in the running order. */
export function relativeWindow(
  cars: readonly StandingsCar[],
  focusedCarIdx: number | null,
  perSide: number,
  onTrack = true,
  isNonRace = false,
): RelativeWindow {
  const focus = carByIdx(cars, focusedCarIdx);
  if (!focus || (onTrack ? !(focus.lapDistPct >= 0) : !isPlaced(focus.position)))
    return { cars: [], focus: null };
  const others = cars.filter(
    (car) => car.carIdx !== focus.carIdx && !car.isSpectator && (!onTrack || isAround(focus, car, isNonRace)),
  );
  const lead = onTrack
    ? (car: StandingsCar) => lapsAhead(focus, car)
    : (car: StandingsCar) => (isPlaced(car.position) ? focus.position - car.position : 0);
  const neighbours = others.map((car) => ({ car, lead: lead(car) })).sort((a, b) => b.lead - a.lead);
  const ahead = neighbours.filter((one) => one.lead > 0);
  const behind = neighbours.filter((one) => one.lead < 0);
  const shown = [
    ...ahead.slice(Math.max(0, ahead.length - perSide)),
    { car: focus },
    ...behind.slice(0, perSide),
  ];
  return { cars: shown.map(({ car }) => car), focus };
}

/**
 * A followed car that has left the world still shows whom it was among. Outside races half the field may be parked in its
 * stalls: nobody who drives past is among them.
 */
function isAround({ trackLoc }: StandingsCar, car: StandingsCar, isNonRace: boolean): boolean {
  if (trackLoc === 'not-in-world') return true;
  const isParked = isNonRace && trackLoc !== 'in-pit-stall' && car.trackLoc === 'in-pit-stall';
  return car.trackLoc !== 'not-in-world' && !isParked;
}

/** Between half a lap behind and half a lap ahead. */
function lapsAhead(focus: StandingsCar, car: StandingsCar): number {
  const laps = car.lapDistPct - focus.lapDistPct;
  if (laps > 0.5) return laps - 1;
  return laps < -0.5 ? laps + 1 : laps;
}

// Rows that light up for a moment: a new incident, a place won or lost.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isClassified } from '#common/race/raceStates.ts';

export type RowFlash = 'incident' | 'pos-gained' | 'pos-lost';

const INCIDENT_MS = 2500;
const POSITION_MS = 4000;
/** A count that rises by more was set anew, not driven. */
const MAX_RISE = 8;

export interface FlashState {
  /**
   * The last values seen of each car. A car without an entry has nothing to compare with, so its
   * first appearance lights nothing.
   */
  readonly known: ReadonlyMap<number, { readonly incidents: number | null; readonly position: number }>;
  readonly flashes: readonly { readonly carIdx: number; readonly flash: RowFlash; readonly until: number }[];
}

export const noFlashes: FlashState = { known: new Map(), flashes: [] };

/** The next list of cars, or the same one later. */
export function stepFlashes(
  { known, flashes }: FlashState,
  cars: readonly StandingsCar[],
  now: number,
): FlashState {
  const fresh = cars.flatMap((car): FlashState['flashes'] => {
    const before = known.get(car.carIdx);
    if (!before) return [];
    const { carIdx, incidentCount, position } = car;
    // An unknown earlier count falls back to the present one, so going from null to 7 is a rise of
    // 0. From 3 to 11 is 8 and still counts; from 3 to 20 is 17 and doesn't.
    const rise = (incidentCount ?? 0) - (before.incidents ?? incidentCount ?? 0);
    // A move needs a place at both ends, or a car that gets its first place or drops out would
    // light up.
    const hasMoved = isPlaced(before.position) && isClassified(car) && position !== before.position;
    const move = position < before.position ? 'pos-gained' : 'pos-lost';
    return [
      ...(rise >= 1 && rise <= MAX_RISE
        ? [{ carIdx, flash: 'incident', until: now + INCIDENT_MS } as const]
        : []),
      ...(hasMoved ? [{ carIdx, flash: move, until: now + POSITION_MS } as const] : []),
    ];
  });
  // A car can hold one incident and one move at once. A fresh flash replaces the old one of its
  // own sort, and a gain and a loss are the same sort.
  const isReplaced = (old: FlashState['flashes'][number]) =>
    fresh.some(
      ({ carIdx, flash }) => carIdx === old.carIdx && (flash === 'incident') === (old.flash === 'incident'),
    );
  const kept = flashes.filter((flash) => flash.until > now && !isReplaced(flash));
  // Only the cars of this list are remembered, so one that was absent starts anew when it returns.
  return {
    known: new Map(
      cars.map(({ carIdx, incidentCount, position }) => [carIdx, { incidents: incidentCount, position }]),
    ),
    flashes: fresh.length === 0 && kept.length === flashes.length ? flashes : [...kept, ...fresh],
  };
}

/** The classes of a row: "incident pos-lost". */
export function flashClasses(flashes: FlashState['flashes'], carIdx: number): string {
  return flashes
    .filter((one) => one.carIdx === carIdx)
    .map(({ flash }) => flash)
    .join(' ');
}

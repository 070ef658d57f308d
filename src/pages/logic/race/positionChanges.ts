import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { hasBestLap } from '../tower/untimedCars.ts';
import { isPitDrivenMove } from './places.ts';

export interface PositionChange {
  dir: 'up' | 'down';
  /** When it was seen, ms. */
  at: number;
}

/** Compares each list of cars with the one before. Its owner resets it for a new session. */
export class PositionChangeTracker {
  #positions = new Map<number, number>();
  /** What a car's place counts in: its class, or the whole field. */
  #countedIn = new Map<number, number | null>();
  #changes = new Map<number, PositionChange>();

  /**
   * Who has just won or lost places on the track, by car index; with `inClass` places within the class. Outside races
   * only cars with a time have one, though some simulators place all. Who gets a first place takes it from nobody: early
   * in a session all others would fall. Nor is anything won when a car is put into another class: places count anew. A
   * disqualified car keeps nothing that it has won.
   */
  step(
    cars: readonly StandingsCar[],
    { isNonRace, inClass = false, now }: { isNonRace: boolean; inClass?: boolean; now: number },
  ): Map<number, 'up' | 'down'> {
    const changed = new Map<number, 'up' | 'down'>();
    const countedIn = new Map(cars.map(({ carIdx, classId }) => [carIdx, inClass ? classId : null]));
    const isRegrouped = [...countedIn].some(([carIdx, group]) => {
      const before = this.#countedIn.get(carIdx);
      return before !== undefined && before !== group;
    });
    if (isRegrouped) this.#positions.clear();
    this.#countedIn = countedIn;
    const placeOf = (car: StandingsCar) => {
      if (isNonRace && !hasBestLap(car)) return UNCLASSIFIED;
      return inClass ? car.classPosition : car.position;
    };
    const newcomers = cars.filter(
      (car) => isPlaced(placeOf(car)) && !isPlaced(this.#positions.get(car.carIdx)),
    );
    for (const car of cars) {
      const { carIdx } = car;
      const position = placeOf(car);
      const previous = this.#positions.get(carIdx);
      this.#positions.set(carIdx, position);
      if (car.carFlag === 'dsq') {
        this.#changes.delete(carIdx);
        continue;
      }
      if (!isPlaced(previous) || !isPlaced(position) || previous === position) continue;
      const dir = position < previous ? 'up' : 'down';
      // When the winner is disqualified, also those who are out move up.
      if (dir === 'up' && car.finish?.status === 'retired') continue;
      const cameBefore = newcomers.filter(
        (other) => placeOf(other) < position && (!inClass || other.classId === car.classId),
      );
      if (dir === 'down' && position - previous <= cameBefore.length) continue;
      if (isPitDrivenMove(car, previous, dir, cars, inClass)) continue;
      changed.set(carIdx, dir);
      this.#changes.set(carIdx, { dir, at: now });
    }
    return changed;
  }

  latest(carIdx: number): PositionChange | undefined {
    return this.#changes.get(carIdx);
  }

  /** The last change of every car. */
  snapshot(): Map<number, PositionChange> {
    return new Map(this.#changes);
  }

  reset(): void {
    this.#positions.clear();
    this.#changes.clear();
  }
}

// The places of a race lap by lap, as if the cars that the operator hides had never been there.
import type { LapChartDriver } from '../lapChart.ts';
import type { PositionHistory, PositionTrack } from '../live/raceRecords.ts';
import type { SimCar } from '../live/simState.ts';
import { exclusionTest } from './excludedEntities.ts';
import type { ExcludedEntities } from './switches.ts';

type Places = readonly (number | null)[];

/**
 * Splits the tracks into hidden and shown ones, then lowers each shown place by the number of
 * hidden cars ahead of it on that lap. With car 1 at [1, 2, 2] hidden, car 2 at [2, 1, 1] becomes
 * [1, 1, 1]. The same object comes back when nobody is hidden.
 */
export function historyWithoutExcluded(
  history: PositionHistory | null,
  cars: readonly Pick<SimCar, 'carIdx' | 'carNumber' | 'custId' | 'classId'>[],
  entities: ExcludedEntities,
): PositionHistory | null {
  // The tracks hold class places but not the class itself, so it is looked up by car index.
  const classes = new Map(cars.map(({ carIdx, classId }) => [carIdx, classId]));
  const hidden = cars.filter(exclusionTest(entities, cars));
  if (!history || hidden.length === 0) return history;
  const hiddenIdx = new Set(hidden.map(({ carIdx }) => carIdx));
  // Object keys are strings; without `Number` no track would match the numeric indexes in
  // `hiddenIdx`.
  const tracks = Object.entries(history.cars).map(([idx, track]) => ({ carIdx: Number(idx), track }));
  const gone = tracks.filter(({ carIdx }) => hiddenIdx.has(carIdx));
  const shown = tracks.filter(({ carIdx }) => !hiddenIdx.has(carIdx));
  const movedUp = ({ carIdx, track }: { carIdx: number; track: PositionTrack }): PositionTrack => {
    // A hidden car of another class takes a place in the field but none in this class.
    const ofClass = gone.filter((one) => classes.get(one.carIdx) === classes.get(carIdx));
    // The start is wrapped as a list of one lap so that `placesWithout` can count it too.
    const starts = gone.map((one) => [one.track.start]);
    return {
      ...track,
      start: placesWithout([track.start], starts)[0] ?? null,
      pos: placesWithout(
        track.pos,
        gone.map((one) => one.track.pos),
      ),
      cls: placesWithout(
        track.cls,
        ofClass.map((one) => one.track.cls),
      ),
    };
  };
  const entries = shown.map((one) => [one.carIdx, entities.keepIracingPositions ? one.track : movedUp(one)]);
  return { ...history, cars: Object.fromEntries(entries) };
}

/** The official chart knows no classes: `shownNumbers` are those of the cars that the graphics have. */
export function lapChartWithoutExcluded(
  drivers: readonly LapChartDriver[],
  entities: ExcludedEntities,
  shownNumbers: ReadonlySet<string>,
): readonly LapChartDriver[] {
  const isExcluded = exclusionTest(entities, drivers);
  // A class can't be matched against the chart itself, so while one is excluded, a number the
  // graphics don't have counts as hidden. Without an excluded class the set is ignored, even when
  // empty.
  const isHidden = (driver: LapChartDriver) =>
    isExcluded(driver) || (entities.classes.length > 0 && !shownNumbers.has(driver.carNumber));
  const hidden = drivers.filter(isHidden);
  if (hidden.length === 0) return drivers;
  const shown = drivers.filter((driver) => !isHidden(driver));
  if (entities.keepIracingPositions) return shown;
  // Grouped by lap number, not by index, so drivers whose lists begin or end at different laps
  // still compare correctly.
  const hiddenAt = Map.groupBy(
    hidden.flatMap(({ laps }) => laps),
    ({ lap }) => lap,
  );
  return shown.map((driver) => ({
    ...driver,
    laps: driver.laps.map(({ lap, pos }) => {
      const ahead = hiddenAt.get(lap)?.filter((one) => one.pos < pos).length ?? 0;
      return { lap, pos: pos - ahead };
    }),
  }));
}

/** Lap by lap; null where a car had no place. */
function placesWithout(places: Places, hidden: readonly Places[]): (number | null)[] {
  return places.map((place, lap) => {
    if (place === null) return null;
    // Tracks are compared by index. One that ended earlier yields undefined, which becomes null
    // and counts as not ahead: place 3 with hidden places 1 and null becomes 2.
    const ahead = hidden.filter((one) => {
      const theirs = one[lap] ?? null;
      return theirs !== null && theirs < place;
    });
    return place - ahead.length;
  });
}

// What every style of the grid starts from.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useGridSource } from '../../../logic/grid/useGridSource.ts';
import { sameCars } from '../../../logic/race/sameCars.ts';

export interface GridFeed {
  /** The operator has switched the grid on. */
  active: boolean;
  /** On, or shown as a sample. */
  isOn: boolean;
  /** Of the field or of the picked session; empty while the grid is off. */
  cars: readonly StandingsCar[];
  /** Name of the picked session. */
  picked: string | null;
  preRace: boolean;
}

/** The standings are read only while the grid is on, and the cars stay the same objects until the grid would show a change. */
export function useGridFeed(alsoOn = false): GridFeed {
  const active = useSceneValue((config) => config.grid.active);
  const isOn = useForcedShow() || active || alsoOn;
  const live = useTopic('standings', (payload) => payload.cars, isSameGrid, isOn);
  const preRace =
    useTopic('session', (now) => isBeforeStart(now.sessionKind, now.racePhase), Object.is, isOn) ?? false;
  const { cars, picked } = useGridSource(live);
  return { active, isOn, cars, picked, preRace };
}

const isSameGrid = sameCars([
  'carIdx',
  'carNumber',
  'simCarNumber',
  'driverName',
  'custId',
  'carId',
  'paintUrl',
  'classId',
  'className',
  'classColor',
  'classPosition',
  'position',
  'startPosition',
  'paceLine',
  'paceRow',
  'offGrid',
  'bestQualLapTimeSec',
  'iRating',
  'licString',
  'team',
  'teamDrivers',
  'country',
]);

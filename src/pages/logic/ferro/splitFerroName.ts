import type { SimCar } from '#common/domain/live/simState.ts';
import { isTeamName } from '../../core/drivers/names.ts';
import { type SplitName, splitSpotlightName } from '../boards/splitSpotlightName.ts';

/** `name`: what the car is called. A team that is shown in place of its driver stays whole. */
export function splitFerroName(name: string, car: Pick<SimCar, 'driverName' | 'team'>): SplitName {
  const shown = name.trim();
  return isTeamName(shown, car) ? { lead: '', surname: shown } : splitSpotlightName(shown);
}

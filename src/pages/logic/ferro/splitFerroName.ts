import type { SimCar } from '#common/domain/live/simState.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { isTeamName } from '../../core/drivers/names.ts';

/** `name`: what the car is called. A team that is shown in place of its driver stays whole. */
export function splitFerroName(
  name: string,
  car: Pick<SimCar, 'driverName' | 'team'>,
): ReturnType<typeof surnameApart> {
  const shown = name.trim();
  return isTeamName(shown, car) ? { lead: '', surname: shown } : surnameApart(shown);
}

/*
 * Builds the label of one driver.
 */
import type { DriverCamRosterRow } from './assignCameras.ts';

/** "#7 Ann Smith". */
export function rigLabel({ carNumber, name }: Pick<DriverCamRosterRow, 'carNumber' | 'name'>): string {
  // Without a number the name stands alone, without "#".
  return carNumber ? `#${carNumber} ${name}` : name;
}

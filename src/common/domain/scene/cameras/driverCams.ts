import { isCustIdKey, map, optional, type ValueOf } from '../section.ts';
import { camLink } from './link.ts';

/** The drivers' cameras by member id. */
export const driverCams = optional(map(camLink, { keys: isCustIdKey }));
export type DriverCams = NonNullable<ValueOf<typeof driverCams>>;

import { address } from './address.ts';
import { isCustIdKey, map, optional } from './section.ts';

/** Pictures that replace a driver's car, by member id: a media path of this machine or a web address. */
export const carRenderOverrides = optional(map(address(), { keys: isCustIdKey }));

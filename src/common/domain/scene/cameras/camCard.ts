import { bool, oneOf, optional, orNull, positiveId, section, type ValueOf } from '../section.ts';

/** What a camera tile shows while its driver has no picture. */
export const CAM_OFFLINE = ['hide', 'photo', 'car', 'veil'] as const;

/** "custId" = always the driver named there. */
const sources = ['focus', 'leader', 'classLeader', 'ahead', 'behind', 'custId'] as const;
const drawing = {
  custId: orNull(positiveId()),
  offline: oneOf(CAM_OFFLINE),
  aspect: oneOf(['16:9', '4:3', '1:1', '9:16']),
  showStrap: bool(true),
  showPosition: bool(true),
  showNumber: bool(true),
  showTeam: bool(false),
  showLiveTag: bool(true),
};
const first = section({ source: oneOf(sources), ...drawing });
/** It stands below the first one: the same driver twice would be no news. */
const second = section({ source: oneOf(sources, 'behind'), ...drawing });
export type DriverCamCard = ValueOf<typeof first>;

export const driverCamCard = optional(first);
export const driverCamCard2 = optional(second);

/** The settings of the first or second driver camera card. */
export function driverCamCardConfig(
  config: { readonly driverCamCard?: DriverCamCard; readonly driverCamCard2?: DriverCamCard },
  slot: 1 | 2,
): DriverCamCard {
  return slot === 1 ? (config.driverCamCard ?? first.fallback) : (config.driverCamCard2 ?? second.fallback);
}

/** By number of the card. */
export const camCardKeys = { 1: 'driver-cam-card', 2: 'driver-cam-card-2' } as const;

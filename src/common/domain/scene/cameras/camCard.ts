import { bool, oneOf, optional, orNull, positiveId, section, type ValueOf } from '../section.ts';

/** What a camera tile shows while its driver has no picture. */
export const CAM_OFFLINE = ['hide', 'photo', 'car', 'veil'] as const;

const card = section({
  /** "custId" = always the driver named there. */
  source: oneOf(['focus', 'leader', 'classLeader', 'ahead', 'behind', 'custId']),
  custId: orNull(positiveId()),
  offline: oneOf(CAM_OFFLINE),
  aspect: oneOf(['16:9', '4:3', '1:1', '9:16']),
  showStrap: bool(true),
  showPosition: bool(true),
  showNumber: bool(true),
  showTeam: bool(false),
  showLiveTag: bool(true),
});
export type DriverCamCard = ValueOf<typeof card>;

export const driverCamCard = optional(card);
export const driverCamCard2 = optional(card);

/** The settings of the first or second driver camera card. */
export function driverCamCardConfig(
  config: { readonly driverCamCard?: DriverCamCard; readonly driverCamCard2?: DriverCamCard },
  slot: 1 | 2,
): DriverCamCard {
  return (slot === 1 ? config.driverCamCard : config.driverCamCard2) ?? card.fallback;
}

/** By number of the card. */
export const camCardKeys = { 1: 'driver-cam-card', 2: 'driver-cam-card-2' } as const;

// What most shows don't use of the driver's card, fetched when they do.
import type { ComponentType } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverCard } from '#common/domain/scene/driverCard.ts';
import type { GapHistory } from '../../../logic/race/gapHistory.ts';

export interface DriverCardLookProps {
  readonly car: StandingsCar;
  /** The gaps of the field since the page came up, where the theme tells of them. */
  readonly history?: GapHistory | undefined;
}

type CardLoader = () => Promise<ComponentType<DriverCardLookProps>>;

/** In the operator's choice of style. */
export const driverCardStyles: Readonly<Record<Exclude<DriverCard['style'], 'classic'>, CardLoader>> = {
  'pylon-plate': () => import('./PylonPlate.tsx').then((m) => m.PylonPlate),
  rake: () => import('./RakeCard.tsx').then((m) => m.RakeCard),
  road: () => import('./RoadCard.tsx').then((m) => m.RoadCard),
};

/** Leagues with a drawing of their own, whatever the style, one line each: theme → its drawing. */
export const driverCardLooks: Readonly<Record<string, CardLoader>> = {
  'ferro-signal': () => import('../looks/FerroCard.tsx').then((m) => m.FerroCard),
  norvane: () => import('../looks/NorvaneCard.tsx').then((m) => m.NorvaneCard),
  zeb: () => import('../looks/ZebCard.tsx').then((m) => m.ZebCard),
};

/** The shape of the card on air: leagues with a drawing of their own have no other styles. */
export function driverCardShape(themeId: string, style: DriverCard['style']): DriverCard['style'] {
  return themeId in driverCardLooks ? 'classic' : style;
}

/** Leagues with a drawing of their own go without it. */
export const loadClassicCard = () => import('./ClassicCard.tsx').then((m) => m.ClassicCard);
export const loadSponsorVideo = () =>
  import('./DriverCardSponsorVideo.tsx').then((m) => m.DriverCardSponsorVideo);

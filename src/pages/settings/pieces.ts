import type { ComponentType } from 'react';

/** Blocks that one feature puts into a section of another. */
export const settingsPieces: {
  readonly [P in 'profiles' | 'configFile' | 'sceneDefaults' | 'overlayCards']?: () => Promise<ComponentType>;
} = {
  profiles: () => import('./setups/SeriesProfilesSettings.tsx').then((m) => m.SeriesProfilesSettings),
  configFile: () => import('./roster/ConfigBackupSettings.tsx').then((m) => m.ConfigBackupSettings),
  sceneDefaults: () => import('./forms/scene/SceneDefaultsSettings.tsx').then((m) => m.SceneDefaultsSettings),
  overlayCards: () => import('./forms/cardList/OverlayCardList.tsx').then((m) => m.OverlayCardList),
};

/** What is shown wherever a single driver is edited. */
export const driverPieces: {
  /** His words on air, camera, sponsors, car picture and facts. */
  readonly driverCard?: () => Promise<ComponentType<{ custId: number }>>;
} = {
  driverCard: () => import('./forms/drivers/DriverBroadcastCard.tsx').then((m) => m.DriverBroadcastCard),
};

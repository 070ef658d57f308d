import type { ComponentType } from 'react';

/** Blocks that one feature puts into a section of another. */
export const settingsPieces = {
  profiles: () => import('./setups/SeriesProfilesSettings.tsx').then((m) => m.SeriesProfilesSettings),
  configFile: () => import('./roster/ConfigBackupSettings.tsx').then((m) => m.ConfigBackupSettings),
  sceneDefaults: () =>
    import('../forms/scene/SceneDefaultsSettings.tsx').then((m) => m.SceneDefaultsSettings),
  overlayCards: () => import('./outputs/overlayCards/OverlayCardList.tsx').then((m) => m.OverlayCardList),
} satisfies Record<string, () => Promise<ComponentType>>;

/** Stands wherever a single driver is edited: his words on air, camera, sponsors, car picture and facts. */
export const loadDriverCard = () =>
  import('../forms/drivers/DriverBroadcastCard.tsx').then((m) => m.DriverBroadcastCard);

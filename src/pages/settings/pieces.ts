import type { ComponentType } from 'react';

/** Blocks that one feature puts into a section of another. */
export const settingsPieces: {
  readonly [P in
    | 'profiles'
    | 'configFile'
    | 'hostedLeague'
    | 'sceneDefaults'
    | 'overlayCards']?: () => Promise<ComponentType>;
} = {
  sceneDefaults: () => import('./forms/scene/SceneDefaultsSettings.tsx').then((m) => m.SceneDefaultsSettings),
  overlayCards: () => import('./forms/cardList/OverlayCardList.tsx').then((m) => m.OverlayCardList),
};

/*
 * Maps the page ids of the home to an icon and a loader. Each loader wraps a dynamic import, so a
 * page's module is fetched only once its load is called, and it picks the named export that holds
 * the component.
 */
import type { ComponentType } from 'react';
import type { IconName } from '../../core/ui/icons.ts';
import type { HubPageId } from '../state/intent.ts';

export interface HubPage {
  readonly icon: IconName;
  /**
   * Resolves to the component itself, not to its module. Whoever draws it may pass the search text
   * as query; a page that takes no props fits the type too.
   */
  readonly load: () => Promise<ComponentType<{ readonly query: string }>>;
}

/** A page is in the navigation of the home as soon as its line stands here. */
// biome-ignore format: one page a line
export const hubPages: { readonly [I in HubPageId]?: HubPage } = {
  home: { icon: 'home', load: () => import('./pages/setup/HomeOrSetup.tsx').then((m) => m.HomeOrSetup) },
  projects: { icon: 'folder', load: () => import('./pages/Projects.tsx').then((m) => m.Projects) },
  starred: { icon: 'star', load: () => import('./pages/Starred.tsx').then((m) => m.Starred) },
  pack: { icon: 'photo', load: () => import('./pages/SocialPack.tsx').then((m) => m.SocialPack) },
  templates: { icon: 'template', load: () => import('./community/Templates.tsx').then((m) => m.Templates) },
  learn: { icon: 'certificate', load: () => import('./learn/Learn.tsx').then((m) => m.Learn) },
  brand: { icon: 'palette', load: () => import('./pages/BrandKit.tsx').then((m) => m.BrandKit) },
  data: { icon: 'database', load: () => import('./pages/LeagueTables.tsx').then((m) => m.LeagueTables) },
};

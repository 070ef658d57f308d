// What stands in each section of the Jask studio. The sections use the studio, so only its frame may import this.
import type { ComponentType } from 'react';
import { type StudioGroup, type StudioSectionId, studioGroups } from './studioSections.ts';

/** A section is offered as soon as its line stands here. It draws cards; heading, grid and footer are the studio's. */
// biome-ignore format: one section a line
export const sectionBodies: { readonly [I in StudioSectionId]?: () => Promise<ComponentType> } = {
  league: () => import('./setups/LeagueSection.tsx').then((m) => m.LeagueSection),
  brand: () => import('./brand/BrandSection.tsx').then((m) => m.BrandSection),
  preshow: () => import('./readiness/Preshow.tsx').then((m) => m.Preshow),
  library: () => import('./setups/SetupsLibrary.tsx').then((m) => m.SetupsLibrary),
  overview: () => import('./overview/Overview.tsx').then((m) => m.Overview),
};

export const hasSection = (id: string | undefined): id is StudioSectionId =>
  id !== undefined && Object.hasOwn(sectionBodies, id);

export const studioGroupIds: readonly StudioGroup[] = ['pre', 'race', 'other'];

/** In the order of the menu. */
export const sectionsOf = (group: StudioGroup): readonly StudioSectionId[] =>
  studioGroups[group].filter(hasSection);

export const groupOf = (section: StudioSectionId): StudioGroup =>
  studioGroupIds.find((group) => sectionsOf(group).includes(section)) ?? 'other';

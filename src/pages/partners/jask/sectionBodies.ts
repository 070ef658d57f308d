// What stands in each section of the Jask studio. The sections use the studio, so only its frame may import this.
import type { ComponentType } from 'react';
import { type StudioGroup, type StudioSectionId, studioGroups } from './studioSections.ts';

/** A section is offered as soon as its line stands here. It draws cards; heading, grid and footer are the studio's. */
// biome-ignore format: one section a line
export const sectionBodies: { readonly [I in StudioSectionId]?: () => Promise<ComponentType> } = {
  league: () => import('./setups/LeagueSection.tsx').then((m) => m.LeagueSection),
  brand: () => import('./brand/BrandSection.tsx').then((m) => m.BrandSection),
  drivers: () => import('./sections/drivers/Drivers.tsx').then((m) => m.Drivers),
  format: () => import('./sections/tower/Format.tsx').then((m) => m.Format),
  cameras: () => import('./sections/cards/Cameras.tsx').then((m) => m.Cameras),
  sponsors: () => import('./sections/sponsors/Sponsors.tsx').then((m) => m.Sponsors),
  preshow: () => import('./readiness/Preshow.tsx').then((m) => m.Preshow),
  preview: () => import('./sections/Preview.tsx').then((m) => m.Preview),
  wipes: () => import('./sections/race/StateWipes.tsx').then((m) => m.StateWipes),
  'sponsor-wipes': () => import('./sections/race/SponsorsOnAir.tsx').then((m) => m.SponsorsOnAir),
  'tower-cards': () => import('./sections/race/TowerCards.tsx').then((m) => m.TowerCards),
  switches: () => import('./sections/race/Switches.tsx').then((m) => m.Switches),
  graphics: () => import('./sections/race/Graphics.tsx').then((m) => m.Graphics),
  'cams-air': () => import('./sections/race/CamsOnAir.tsx').then((m) => m.CamsOnAir),
  finish: () => import('./sections/race/Finish.tsx').then((m) => m.Finish),
  'tower-look': () => import('./sections/tower/TowerLook.tsx').then((m) => m.TowerLook),
  'tower-variants': () => import('./sections/tower/TowerVariants.tsx').then((m) => m.TowerVariants),
  cards: () => import('./sections/cards/RaceCards.tsx').then((m) => m.RaceCards),
  'wipe-looks': () => import('./sections/sponsors/WipeLooks.tsx').then((m) => m.WipeLooks),
  'cam-look': () => import('./sections/cards/CamLook.tsx').then((m) => m.CamLook),
  controls: () => import('./sections/cards/Hotkeys.tsx').then((m) => m.Hotkeys),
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

import { findTheme, isPylonFamilyTheme, towerFamily } from '#common/domain/themes/lookup.ts';
import type { TowerFamily } from '#common/domain/themes/registry.ts';
import { placesAreInClass } from '../../logic/tower/shownPlaces.ts';
import { isFerroSignalLook } from '../../logic/tower/towerLook.ts';
import type { Show } from '../kit/rows.ts';

export const isPylon: Show = (_, { themeId }) => isPylonFamilyTheme(themeId);
export const isFerro: Show = (_, { themeId }) => isFerroSignalLook(themeId);

/** The tower is drawn in one of these ways. */
export const isDrawnAs =
  (...families: readonly TowerFamily[]): Show =>
  ({ leaderboard }, { themeId }) =>
    families.includes(towerFamily(themeId, leaderboard.roadStyle));

/** It has two drawings to choose from. */
export const isRoadTheme: Show = (_, { themeId }) => findTheme(themeId)?.tower === 'road';

/** It can show one class of several; the others always list the whole field. */
export const showsClasses: Show = (config, look) =>
  look.isReplaced || !isDrawnAs('openWheel', 'norvane')(config, look);

/** Places can be counted within the class: a list of the whole field needs those of the field. */
export const canCountInClass: Show = ({ leaderboard }, { themeId, isReplaced }) =>
  isReplaced || placesAreInClass({ ...leaderboard, showClassPos: true }, themeId, false);

/** Leagues whose towers are covered for a moment by flags and by the league's own piece, without being pylons. */
export const isLeagueTower: Show = (_, { themeId }) => themeId === 'morvat-nz' || themeId === 'zeb';

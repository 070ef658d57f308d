// Which drawing of the timing tower a theme has, as its rows and its pop-outs ask for it.
import type { PopoutLook } from '#common/domain/scene/popout.ts';
import { towerFamily } from '#common/domain/themes/lookup.ts';

/** The tower lays its rows out in the operator's columns. */
export function isColumnTowerLook(themeId: string, roadStyle?: string): boolean {
  const family = towerFamily(themeId, roadStyle);
  return family === 'standard' || family === 'imsa';
}

export function isFerroSignalLook(themeId: string): boolean {
  return themeId === 'ferro-signal';
}

export function popoutLook(themeId: string, roadStyle?: string): PopoutLook {
  const family = towerFamily(themeId, roadStyle);
  return family === 'norvane' ? 'standard' : family;
}

/*
 * Settings for a wall of several driver camera tiles. The section is optional in a configuration,
 * so code that needs values goes through the reader at the end, which puts the section's first
 * values in place of an absent wall.
 */
import {
  bool,
  decimal,
  int,
  list,
  oneOf,
  optional,
  positiveId,
  same,
  section,
  type ValueOf,
} from '../section.ts';
import { CAM_OFFLINE } from './camCard.ts';

/**
 * Bounds both the tile count and the list of hand-picked drivers, so the two limits move together.
 */
export const MAX_CAM_WALL_TILES = 9;

const wall = section({
  /** Who gets a tile; "manual" = the drivers of `custIds`. */
  fill: oneOf(['live', 'leaders', 'classLeaders', 'battle', 'manual', 'gainers', 'losers', 'irating']),
  count: int(4, 1, MAX_CAM_WALL_TILES),
  custIds: list(positiveId(), { max: MAX_CAM_WALL_TILES, by: same }),
  layout: oneOf(['grid', 'hero', 'twoUp']),
  fullScreen: bool(false),
  offline: oneOf(CAM_OFFLINE),
  showStraps: bool(true),
  strapScale: decimal(1, 0.6, 2, 1),
  highlightOnAir: bool(true),
  quality: oneOf(['low', 'medium', 'high'], 'medium'),
});
export type DriverCamWall = ValueOf<typeof wall>;

/** Several drivers' cameras at once. */
export const driverCamWall = optional(wall);

export function driverCamWallConfig(config: { readonly driverCamWall?: DriverCamWall }): DriverCamWall {
  return config.driverCamWall ?? wall.fallback;
}

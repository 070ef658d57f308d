/*
 * Defines the show-caller's settings, with a default and limits for its numbers, and derives the
 * types from them. The qualifying block is nested in the whole but can also be read alone.
 */
import { hotLapKeys } from '../columns/surfaces.ts';
import { bool, decimal, int, list, oneOf, read, same, section, type ValueOf } from './section.ts';

const qualifying = section({
  /** "auto": qualifying sessions; "on": practice too. */
  mode: oneOf(['auto', 'on', 'off']),
  cards: int(5, 1, 5),
  onAirFirst: bool(true),
  hideOverlapping: bool(true),
  autoArm: bool(false),
  towerSectors: bool(true),
  resultHoldSec: decimal(6, 1, 15),
  picture: oneOf(['photo', 'car', 'none']),
  stats: list(oneOf(hotLapKeys), { by: same, max: 2, fallback: ['ir', 'best'] }),
  statusSizePct: int(100, 50, 150),
  cardsSizePct: int(100, 50, 150),
  statusHide: list(
    oneOf(['header', 'weather', 'clock', 'onTrack', 'hotLaps', 'progress', 'pole', 'camera', 'legend']),
    { by: same },
  ),
});
export type QualifyingSettings = ValueOf<typeof qualifying>;

/** Calls the hot laps of qualifying. */
export const showcaller = section({ enabled: bool(false), qualifying });
export type ShowcallerSettings = ValueOf<typeof showcaller>;

/**
 * Uses the same section as the stored scene, so raw input gets the same defaults and limits here
 * as there.
 */
export function resolveQualifyingSettings(value: unknown): QualifyingSettings {
  return read(qualifying, value);
}

/*
 * Defines the sponsor strap's settings, each with a default and, where needed, bounds, and derives
 * the type of their values from that same definition.
 */
import { address } from '../address.ts';
import { bool, int, list, oneOf, section, type ValueOf } from '../section.ts';

export const MAX_SPONSOR_IMAGES = 40;

/** The strap of rotating sponsor images. */
export const sponsors = section({
  enabled: bool(false),
  intervalMs: int(8000, 2000, 30_000),
  transition: oneOf(['crossfade', 'cut', 'slide'], 'slide'),
  images: list(address(), { max: MAX_SPONSOR_IMAGES }),
  /** Without its frame. */
  bare: bool(false),
});
export type Sponsors = ValueOf<typeof sponsors>;

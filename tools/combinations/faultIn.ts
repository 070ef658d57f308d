// What viewers can't read of a text.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SeenText } from '../checks/seenTexts.ts';

export interface Seen {
  readonly overlay: OverlayKey;
  readonly what: string;
  readonly text: string;
  readonly detail: string;
}

/** Lines that run through the picture, whose words come and go at its edges; and cars that pass each other on a map. */
export const crawls: ReadonlySet<OverlayKey> = new Set([
  'ticker',
  'championship-ticker',
  'stewards',
  'track-map',
]);
/** The car's number stands behind it, pale and large. */
const isOrnament = (overlay: OverlayKey, fontPx: number) => overlay === 'career-card' && fontPx > 60;
/** Between the two nobody can say. */
const LEAST_CONTRAST = 2.85;
/** Cars that are out step back. */
const DIM = 0.75;
const LEAST_DIMMED = 2;
/** Below that there is nothing. */
const SEEN = 1.05;
/** Paler letters are ornaments. */
const PALE = 0.35;
/** Smaller letters are none on a telephone. */
const LEAST_PX = 11;

export function faultIn({ id, text, box, ...seen }: SeenText): Seen | null {
  const { opacity, ink, isOutside, isCut, isShaved, under, contrast, fontPx } = seen;
  const overlay = id as OverlayKey;
  const isGone = isOutside || isCut || under !== null || contrast < SEEN;
  const isUnreadable = contrast < (opacity < DIM ? LEAST_DIMMED : LEAST_CONTRAST);
  const isOnItsWay = crawls.has(overlay) && (isGone || (isUnreadable && overlay === 'track-map'));
  if (opacity * ink <= PALE || isOnItsWay || isOrnament(overlay, fontPx)) return null;
  const fault = (what: string, detail = whereIs(box)): Seen => ({ overlay, what, text, detail });
  if (isOutside) return fault('outside');
  if (isCut) return fault('cut');
  if (isShaved) return fault('last letter cut');
  if (under !== null) return under ? fault('under a text', under) : fault('covered');
  if (fontPx < LEAST_PX) return fault('tiny', `${fontPx.toFixed(1)} px`);
  return isUnreadable ? fault('unreadable', `${contrast.toFixed(2)} : 1`) : null;
}

const whereIs = ({ x, y }: SeenText['box']) => `${Math.round(x)},${Math.round(y)}`;

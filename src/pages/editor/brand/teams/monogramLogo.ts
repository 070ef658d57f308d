/*
 * Draws a team's badge as SVG text and packs it into a data address, so that it can be stored in
 * the table like an uploaded logo.
 */
import { isColourValue } from '#common/domain/themes/colours.ts';
import { nameInitials } from '../../../core/drivers/names.ts';
import { readableInk } from '../../../core/theme/colour.ts';

/** Where none is set. */
export const usualTeamColour = '#3aa0ff';

/** A badge of the team's initials on its colour, as the address of a picture. */
export function monogramLogo(key: string, colour: string | undefined): string {
  // The fill goes into the markup unescaped, so only what isColourValue accepts may get there;
  // anything else gives the usual colour.
  const fill = isColourValue(colour) ? colour.trim() : usualTeamColour;
  const text = /^\d+$/.test(key) ? key : nameInitials(key);
  // Counts whole characters, not UTF-16 units: "204" has three and is set at 33, "TS" has two and
  // gets 40.
  const size = [...text].length >= 3 ? 33 : 40;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 96 96"><rect x="1" y="1" width="94" height="94" rx="21" fill="${fill}"/><text x="48" y="48" text-anchor="middle" dominant-baseline="central" font-family="'Saira Semi Condensed', 'Arial Narrow', sans-serif" font-weight="700" letter-spacing="0.5" font-size="${size}" fill="${readableInk(fill)}">${escaped(text)}</text></svg>`;
  // The colours' # would otherwise begin a fragment and cut the picture off.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

function escaped(text: string): string {
  return text.replace(/[&<>"']/g, (letter) => `&#${letter.charCodeAt(0)};`);
}

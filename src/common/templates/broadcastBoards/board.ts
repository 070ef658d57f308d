// What the full screens of the broadcast look have in common.
import { session } from '../kit/data.ts';
import { type Box, hide, leagueLogo, move, panel, shrink, text, value, type Words } from '../kit/elements.ts';
import { mixed, type Paint, radial } from '../kit/look.ts';

/**
 * Shared by the backdrop and the logo, so the base of a board appears with one movement.
 */
const fadingIn = { enter: move('fade', 350) };

/** In the panel colour, darker towards the edges. */
export const backdrop = (id: string, centre: Paint) =>
  panel(
    id,
    [0, 0, 1920, 1080],
    {
      fill: radial(
        [0, centre],
        [0.76, mixed('panel', 0.97, '#000000')],
        [1, mixed('panel', 0.96, '#000000')],
      ),
    },
    fadingIn,
  );

export const leagueMark = (id: string, box: Box) => leagueLogo(id, box, fadingIn);

/**
 * Size and spacing come from the board: 26 and 7 on the grid, 28 and 8 on the podium.
 */
export const heading = (id: string, box: Box, says: Words, px: number, letterSpacing: number) =>
  text(id, box, says, { ink: 'textDim', font: [px, 800], uppercase: true, letterSpacing }, shrink(12));

/**
 * Right-aligned, so the box's right edge is the anchor: 1100 + 772 = 1872 on the grid, flush with
 * its rows. A long name is cut, not shrunk like the heading.
 */
export const trackName = (id: string, box: Box, px: number) =>
  value(
    id,
    box,
    session('trackName'),
    { ink: 'textDim', font: [px, 700], uppercase: true, align: 'right', letterSpacing: 2 },
    { ...hide, fit: 'ellipsis' },
  );

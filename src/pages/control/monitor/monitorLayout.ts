// How the program monitor shares its room between the picture and the panels of the layout editor. All in pixels.
import { defaultCanvas } from '#common/document/format/canvas.ts';

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** The program page is always drawn at this size, and scaled. */
export const STAGE: Size = { width: defaultCanvas.w, height: defaultCanvas.h };
/** The style sheet gives the parts these sizes. */
export const BAR_HEIGHT = 26;
export const CHIPS_HEIGHT = 36;
const TAKE_BAR_HEIGHT = 54;
/** With the buttons on a line of their own. */
const TALL_TAKE_BAR_HEIGHT = 110;
const TALL_TAKE_BAR_BELOW = 520;
const LAYERS_WIDTH = 288;
export const GAP = 8;
const STRIP_HEIGHT = 260;
const MIN_SIDE_WIDTH = 400;
const NARROW_BELOW = 1100;
/** Below this, layers and picture stand one under the other. */
const STACKED_BELOW = 2 * LAYERS_WIDTH;
/** The split layout may cost the picture no more than this. */
const SPLIT_SHARE = 0.97;

export type EditLayout =
  /** The inspector is part of the layers panel. */
  | { readonly mode: 'narrow'; readonly canvas: number; readonly stacked: boolean }
  /** In "split", part of the inspector stands under the picture. */
  | { readonly mode: 'column' | 'split'; readonly canvas: number; readonly side: number };

export function takeBarHeight(width: number): number {
  return width < TALL_TAKE_BAR_BELOW ? TALL_TAKE_BAR_HEIGHT : TAKE_BAR_HEIGHT;
}

/** Width of the picture: as large as the room allows. `chrome` is the height of the bars above and below. */
export function canvasWidth({ width, height }: Size, chrome: number): number {
  return Math.max(0, Math.min(width, widthFor(height - chrome)));
}

export function editLayout({ width, height }: Size, chrome: number): EditLayout {
  if (width < NARROW_BELOW) {
    const stacked = width < STACKED_BELOW;
    const room = { width: stacked ? width : width - LAYERS_WIDTH - GAP, height };
    return { mode: 'narrow', canvas: canvasWidth(room, chrome), stacked };
  }
  const besideLayers = width - LAYERS_WIDTH - 2 * GAP;
  const fit = (room: number) =>
    Math.max(0, Math.floor(Math.min(besideLayers - MIN_SIDE_WIDTH, widthFor(room))));
  const column = fit(height - 2 * GAP - chrome);
  const split = fit(height - 3 * GAP - chrome - STRIP_HEIGHT);
  const isSplit = column > 0 && split >= column * SPLIT_SHARE;
  const canvas = isSplit ? split : column;
  return { mode: isSplit ? 'split' : 'column', canvas, side: besideLayers - canvas };
}

function widthFor(height: number): number {
  return (height * STAGE.width) / STAGE.height;
}

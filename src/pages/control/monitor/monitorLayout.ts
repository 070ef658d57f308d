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
const INSPECTOR_WIDTH = 296;
/** Below this, layers and picture stand one under the other. */
const STACKED_BELOW = 2 * LAYERS_WIDTH;

export interface EditLayout {
  readonly canvas: number;
  /** Layers and picture stand one under the other. */
  readonly stacked: boolean;
  /** Width of the inspector's own column; 0: it is part of the layers panel. */
  readonly side: number;
}

export function takeBarHeight(width: number): number {
  return width < TALL_TAKE_BAR_BELOW ? TALL_TAKE_BAR_HEIGHT : TAKE_BAR_HEIGHT;
}

/** Width of the picture: as large as the room allows. `chrome` is the height of the bars above and below. */
export function canvasWidth({ width, height }: Size, chrome: number): number {
  return Math.max(0, Math.min(width, widthFor(height - chrome)));
}

/** The inspector has a column of its own only where that takes nothing from the picture. */
export function editLayout({ width, height }: Size, chrome: number): EditLayout {
  if (width < STACKED_BELOW)
    return { canvas: canvasWidth({ width, height }, chrome), stacked: true, side: 0 };
  const room = width - LAYERS_WIDTH - GAP;
  const canvas = canvasWidth({ width: room, height }, chrome);
  const hasColumn = room - canvas >= INSPECTOR_WIDTH + GAP;
  return { canvas, stacked: false, side: hasColumn ? INSPECTOR_WIDTH : 0 };
}

function widthFor(height: number): number {
  return (height * STAGE.width) / STAGE.height;
}

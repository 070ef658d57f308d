// What lies behind everything that a graphic shows.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PanelElement } from '#common/document/format/elements.ts';
import { type Rect, sharedArea } from '#common/lib/rects.ts';
import type { Edit } from './edit.ts';
import { newId } from './newId.ts';
import { boundsOf } from './place/keptIn.ts';

/** Of what the others take: a strip or a badge may reach out of the panel behind them. */
const LEAST_SHARE = 0.85;
/** Around what a new one lies behind, px. */
const MARGIN = 24;

/** The lowest panel that lies behind nearly all of the rest. */
export function backgroundOf({ elements }: GraphicDoc): PanelElement | null {
  const drawn = elements.filter(({ off }) => !off);
  const found = drawn.find((element) => {
    if (element.type !== 'panel') return false;
    const bounds = boundsOf(drawn.filter((other) => other !== element));
    return !bounds || sharedArea(bounds, element.frame) >= LEAST_SHARE * bounds.w * bounds.h;
  });
  return found?.type === 'panel' ? found : null;
}

/** As large as what there is, or as the whole graphic while there is nothing. It isn't selected. */
export const addBackground: Edit = (doc) => {
  const { box, elements } = doc;
  const bounds = boundsOf(elements.filter(({ off }) => !off));
  const panel: PanelElement = {
    id: newId('panel'),
    type: 'panel',
    frame: bounds ? withMargin(bounds, box) : { x: 0, y: 0, ...box },
    style: { fill: { kind: 'solid', color: { token: 'panel' } } },
  };
  return { ...doc, elements: [panel, ...elements] };
};

function withMargin({ x, y, w, h }: Rect, box: { readonly w: number; readonly h: number }): Rect {
  const left = Math.max(0, Math.round(x - MARGIN));
  const top = Math.max(0, Math.round(y - MARGIN));
  return {
    x: left,
    y: top,
    w: Math.max(1, Math.min(box.w, Math.round(x + w + MARGIN)) - left),
    h: Math.max(1, Math.min(box.h, Math.round(y + h + MARGIN)) - top),
  };
}

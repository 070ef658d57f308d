// Graphics of an operator that get in the way of others: a strap where the driver's card stands, a board in the middle, and
// a sign at the left edge.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Frame } from '#common/document/format/style.ts';
import { createOverlayFromTemplate, findTemplate } from '#common/templates/registry.ts';

const ready = ['boldLowerThird', 'focusedStrap'];

export function ownGraphics(): readonly GraphicDoc[] {
  const templates = ready.flatMap((id) => findTemplate(id) ?? []);
  return [
    ...templates.map((entry) => ({
      ...createOverlayFromTemplate(entry, entry.id, 'en'),
      ...{ id: entry.id, slug: entry.id.toLowerCase() },
    })),
    board('own-board', { x: 500, y: 180, w: 900, h: 640 }),
    board('own-sign', { x: 40, y: 820, w: 220, h: 120 }),
  ];
}

function board(id: string, { x, y, w, h }: Frame): GraphicDoc {
  return {
    ...{ id, slug: id, name: id, anchor: { x, y }, box: { w, h } },
    elements: [
      { id: 'ground', type: 'panel', frame: { x: 0, y: 0, w, h }, style: { backgroundRaw: '#102040' } },
      {
        ...{ id: 'words', type: 'text', text: 'OWN GRAPHIC' },
        frame: { x: 10, y: 10, w: w - 20, h: 50 },
        style: { colorRaw: '#ffffff', fontSize: 24 },
      },
    ],
  };
}

// The card beside a row: how it begins, and changes that keep all of its parts inside.
import { popoutDefaults } from '#common/document/format/defaults.ts';
import type {
  GraphicElement,
  PopoutCard,
  RepeaterElement,
  RepeaterPopout,
} from '#common/document/format/elements.ts';
import { popoutLimits as limits } from '#common/document/format/limits.ts';
import type { Frame, Size, StyleSpec } from '#common/document/format/style.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { car } from '#common/templates/kit/data.ts';
import { dash, panel, shrink, text, value } from '#common/templates/kit/elements.ts';
import { listGrid } from '../../../overlays/custom/lists/listGrid.ts';
import { copyElement } from '../../doc/copyElement.ts';

type Card = PopoutCard;

export const newPopout: RepeaterPopout = { style: 'column', stats: ['last'] };

/** In the rows there is no room to choose from. */
export function withStyle(popout: RepeaterPopout, style: RepeaterPopout['style']): RepeaterPopout {
  return patched(popout, { style, ...(style === 'swap' && { side: undefined, width: undefined }) });
}

/** In the order in which they are offered. One always stays. */
export function withStat(
  popout: RepeaterPopout,
  stat: PopoutStat,
  offered: readonly PopoutStat[],
): RepeaterPopout {
  const { stats } = popout;
  const next = offered.filter((one) => stats.includes(one) !== (one === stat));
  return next.length > 0 ? patched(popout, { stats: next }) : popout;
}

export function withWidth(popout: RepeaterPopout, width: number): RepeaterPopout {
  const held = clamp(width, ...limits.width);
  return patched(popout, { width: held === popoutDefaults.width ? undefined : held });
}

/** So much higher than its row, as a share, and at least so high, px. */
const CARD_HEIGHT = { share: 1.6, least: 48 } as const;
const CARD_WIDTH = 260;
const PADDING = 12;

/** From the row or, on the same side, from the figure that pops out there, px. */
const CARD_GAP = 6;

/** The driver's name, and the last lap below it. Higher than a row, so only one has it. */
export function defaultPopoutCard({
  rowHeight,
  popout,
}: Pick<RepeaterElement, 'rowHeight' | 'popout'>): Card {
  const h = clamp(Math.max(CARD_HEIGHT.least, Math.round(CARD_HEIGHT.share * rowHeight)), ...limits.cardH);
  const half = Math.round(h / 2);
  const w = CARD_WIDTH;
  const px = Math.max(12, Math.round(0.55 * half));
  const line = { w: w - 2 * PADDING, h: half - 4 };
  return {
    w,
    h,
    placement: 'right',
    rows: 'focused',
    gap: Math.min(limits.cardGap[1], CARD_GAP + widthBeside(popout)),
    row: [
      panel('card-1', [0, 0, w, h], { background: 'panel', radius: 6, opacity: 0.95 }),
      value(
        'card-2',
        [PADDING, 4, line.w, line.h],
        car('row', 'driverName'),
        { ink: 'text', font: [px, 700], uppercase: true },
        shrink(10),
      ),
      value(
        'card-3',
        [PADDING, half, line.w, line.h],
        car('row', 'lastLapTimeSec'),
        { ink: 'accent', font: [px, 700] },
        { format: 'lapTime', ...dash, ...shrink(10) },
      ),
    ],
  };
}

function widthBeside(popout: RepeaterPopout | undefined): number {
  if (!popout || popout.style === 'swap' || popout.side === 'left') return 0;
  return popout.width ?? popoutDefaults.width;
}

/** It lies on its row and looks like it, to be changed from there. */
export function popoutCardFromRow(list: RepeaterElement): Card {
  const card: Size = {
    w: clamp(Math.round(listGrid(list, 0, []).columnWidth), ...limits.cardW),
    h: clamp(Math.round(list.rowHeight), ...limits.cardH),
  };
  const copies = list.row
    .filter(({ type }) => type !== 'stack')
    .slice(0, limits.cardElements)
    .map(copyElement);
  const parts = copies.length > 0 ? copies : defaultPopoutCard(list).row;
  return { ...card, placement: 'over', row: parts.map((part) => withFrame(part, part.frame, card)) };
}

export type PartKind = 'data' | 'text' | 'panel';

/** Null for a full card. */
export function addCardPart(card: Card, kind: PartKind, field = 'driverName', words = ''): Card | null {
  if (isFull(card)) return null;
  const id = freeId(card);
  const { w, h } = card;
  if (kind === 'panel')
    return { ...card, row: [panel(id, [0, 0, w, h], { background: 'panel', radius: 6 }), ...card.row] };
  const { x, y, ...size } = inside({ x: 8, y: 4, w: Math.min(160, w - 16), h: Math.min(24, h - 8) }, card);
  const box = [x, y, size.w, size.h] as const;
  const look = { ink: 'text', font: [14, 700] } as const;
  const part =
    kind === 'text'
      ? text(id, box, words || 'TEXT', look)
      : value(id, box, car('row', field as 'driverName'), look, {
          format: undefined,
          ...dash,
          ...shrink(10),
        });
  return { ...card, row: [...card.row, patched(part, part)] };
}

export const isFull = ({ row }: Card) => countRowElements(row) >= limits.cardElements;

function freeId({ row }: Card): string {
  let count = row.length + 1;
  while (row.some(({ id }) => id === `card-${count}`)) count++;
  return `card-${count}`;
}

export function resizeCard(card: Card, size: Partial<Size>): Card {
  const next = {
    w: clamp(Math.round(size.w ?? card.w), ...limits.cardW),
    h: clamp(Math.round(size.h ?? card.h), ...limits.cardH),
  };
  return patched(card, {
    ...next,
    row: card.row.map((part) => {
      const { frame } = part;
      // What fills the card still does.
      const w = frame.x === 0 && frame.w === card.w ? next.w : frame.w;
      const h = frame.y === 0 && frame.h === card.h ? next.h : frame.h;
      return withFrame(part, { ...frame, w, h }, next);
    }),
  });
}

export function changePart(card: Card, id: string, change: (part: GraphicElement) => GraphicElement): Card {
  const row = card.row.map((part) => {
    if (part.id !== id) return part;
    const next = change(part);
    return withFrame(next, next.frame, card);
  });
  return patched(card, { row });
}

export function withStylePatch(part: GraphicElement, patch: Partial<StyleSpec>): GraphicElement {
  return patched(part, { style: patched(part.style ?? {}, patch) });
}

const withFrame = (part: GraphicElement, frame: Frame, card: Size): GraphicElement =>
  patched(part, { frame: inside(frame, card) });

/** As large as it is, if the card is large enough. */
function inside({ x, y, w, h }: Frame, card: Size): Frame {
  const size = { w: clamp(w, 1, card.w), h: clamp(h, 1, card.h) };
  return { x: clamp(x, 0, card.w - size.w), y: clamp(y, 0, card.h - size.h), ...size };
}

/** With the pop-out on all rows or one, or for the cars that a trigger names. */
export function showCard(card: Card, trigger: string | null): Card {
  return trigger === null
    ? patched(card, { show: undefined, trigger: undefined })
    : patched(card, { show: 'trigger', trigger, rows: undefined });
}

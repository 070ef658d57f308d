import type { PointerEvent } from 'react';
import type { Point } from '#common/document/format/style.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { drag } from '../../../core/ui/drag.ts';
import { drawnBounds } from '../../doc/place/drawn.ts';
import { createStore, type Store } from '../../state/store.ts';
import { covers } from '../fit.ts';
import { groundOf, type Hand } from './hand.ts';

/** What is being dragged over, in pixels of the graphic. */
export const marquee: Store<Rect | null> = createStore<Rect | null>(null);

/** In pixels of the screen: less is a press. */
const MARQUEE_FROM = 4;

interface Options {
  /** The list in whose row elements are selected. */
  readonly listId?: string;
  /** A press beside everything selects nothing any more. */
  readonly onPress: () => void;
}

/** Selects what it touches; with Shift besides what is selected. */
export function startMarquee(event: PointerEvent<Element>, hand: Hand, { listId, onPress }: Options): void {
  const { builder, toStage } = hand;
  const from = toStage({ x: event.clientX, y: event.clientY });
  const adds = event.shiftKey;
  drag(event, {
    from: MARQUEE_FROM,
    move: (_dx, _dy, { clientX, clientY }) => marquee.set(between(from, toStage({ x: clientX, y: clientY }))),
    end(isDragged) {
      const area = marquee.get();
      marquee.set(null);
      if (!isDragged || !area) return onPress();
      const { selection, hiddenIds } = builder.get();
      const { elements, origin } = groundOf(builder.draft, listId);
      const inGround = { ...area, x: area.x - origin.x, y: area.y - origin.y };
      const hits = elements
        .filter(({ id, off, locked }) => !off && !locked && !hiddenIds.has(id))
        .filter(({ frame, style }) => isHit(drawnBounds(frame, style), inGround))
        .map(({ id }) => id);
      const before = adds && selection.listId === listId ? selection.ids : [];
      builder.select([...before, ...hits.filter((id) => !before.includes(id))], listId);
    },
    cancel: () => marquee.set(null),
  });
}

/** A panel in which somebody drags over its texts isn't meant itself. */
const isHit = (element: Rect, area: Rect) => intersects(element, area) && !covers(element, area);

function between(a: Point, b: Point): Rect {
  return { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y), w: Math.abs(a.x - b.x), h: Math.abs(a.y - b.y) };
}

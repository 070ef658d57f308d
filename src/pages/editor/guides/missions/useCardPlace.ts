import { useEffect, useState } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { pickCardSpot } from './pickCardSpot.ts';

/** Of the ring around what the step points at. */
const RING = 4;
/** The card stays clear of the edges of the canvas. */
const GAP = 16;
/** Panels open and elements move. */
const LOOK_MS = 200;
/** What is being worked on, and what else speaks below the canvas. */
const work = '.cv-area[aria-pressed="true"], .studio-notice > *, .pv-strip';

interface Placed {
  readonly place: { readonly left: number; readonly top: number };
  readonly ring: { left: number; top: number; width: number; height: number } | null;
}

/** Where the card stands so that it covers nothing, and what it points at. It moves only once it would be in the way. */
export function useCardPlace(anchors: readonly string[]) {
  const [card, setCard] = useState<HTMLElement | null>(null);
  const [placed, setPlaced] = useState<Placed | null>(null);
  const names = anchors.join('\n');
  useEffect(() => {
    if (!card) return;
    const look = () =>
      setPlaced((last) => sameOr(last, placeOf(card, names === '' ? [] : names.split('\n'))));
    look();
    const timer = setInterval(look, LOOK_MS);
    addEventListener('resize', look);
    return () => {
      clearInterval(timer);
      removeEventListener('resize', look);
    };
  }, [card, names]);
  return { setCard, place: placed?.place, ring: placed?.ring ?? null };
}

function placeOf(card: HTMLElement, anchors: readonly string[]): Placed {
  const target = anchors.map(firstSeen).find((rect) => rect !== null) ?? null;
  const canvas = firstSeen('.studio-canvas') ?? { x: 0, y: 0, w: innerWidth, h: innerHeight };
  const { x, y } = pickCardSpot(
    { w: card.offsetWidth, h: card.offsetHeight },
    {
      window: { w: innerWidth, h: innerHeight },
      top: canvas.y + GAP,
      bottom: innerHeight - canvas.y - canvas.h + GAP,
      // The canvas as a whole can't be kept clear.
      targets: target && target.w < canvas.w ? [target] : [],
      work: [...document.querySelectorAll(work)].map(rectOf),
    },
  );
  return {
    place: { left: Math.round(x), top: Math.round(y) },
    ring: target && {
      left: target.x - RING,
      top: target.y - RING,
      width: target.w + 2 * RING,
      height: target.h + 2 * RING,
    },
  };
}

function firstSeen(selector: string): Rect | null {
  const element = [...document.querySelectorAll(selector)].find((one) => one.checkVisibility());
  return element ? rectOf(element) : null;
}

function rectOf(element: Element): Rect {
  const { x, y, width: w, height: h } = element.getBoundingClientRect();
  return { x, y, w, h };
}

const sameOr = (last: Placed | null, next: Placed): Placed =>
  last && JSON.stringify(last) === JSON.stringify(next) ? last : next;

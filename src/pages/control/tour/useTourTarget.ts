import { useEffect, useState } from 'react';
import { scrollerOf } from '../../core/ui/scrollerOf.ts';
import type { Box } from './placeTourCard.ts';

const LOOK_MS = 50;
/** Looks after the first one; a page may still be on its way. */
const MORE_LOOKS = 20;
/** Pages grow while they load, and lists move. */
const FOLLOW_MS = 250;

/** Where the place of a step stands; null while none of its anchors is found. */
export function useTourTarget(places: readonly string[]): Box | null {
  const [box, setBox] = useState<Box | null>(null);
  const names = places.join(' ');
  useEffect(() => {
    const anchors = names.split(' ');
    let timer: ReturnType<typeof setTimeout>;
    let found: string | null = null;
    const shown = () => (found === null ? undefined : shownAnchor(found));
    const measure = () => {
      const element = shown();
      if (element) setBox((last) => boxOf(element, last));
    };
    const follow = () => {
      const element = shown();
      if (element && !isInSight(element)) bringIntoView(element);
      measure();
      timer = setTimeout(follow, FOLLOW_MS);
    };
    const look = (index: number, looks: number) => {
      const anchor = anchors[index];
      if (anchor === undefined) return;
      const element = shownAnchor(anchor);
      if (element) {
        found = anchor;
        bringIntoView(element);
        follow();
      } else if (looks < MORE_LOOKS) timer = setTimeout(look, LOOK_MS, index, looks + 1);
      else look(index + 1, 0);
    };
    look(0, 0);
    addEventListener('resize', measure);
    addEventListener('scroll', measure, true);
    return () => {
      clearTimeout(timer);
      removeEventListener('resize', measure);
      removeEventListener('scroll', measure, true);
    };
  }, [names]);
  return box;
}

/** The live desk stays on the page while another view covers it, and may hold the same panel. */
function shownAnchor(anchor: string): Element | undefined {
  return [...document.querySelectorAll(`[data-tour="${CSS.escape(anchor)}"]`)].find((element) =>
    element.checkVisibility(),
  );
}

function bringIntoView(element: Element): void {
  element.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}

function isInSight(element: Element): boolean {
  const place = element.getBoundingClientRect();
  const view = scrollerOf(element).getBoundingClientRect();
  return place.bottom > view.top && place.top < view.bottom;
}

function boxOf(element: Element, last: Box | null): Box {
  const { top, left, width, height } = element.getBoundingClientRect();
  const isSame = last?.top === top && last.left === left && last.width === width && last.height === height;
  return isSame ? last : { top, left, width, height };
}

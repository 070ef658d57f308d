import { useEffect } from 'react';
import { keep, kept } from './useKeptState.ts';

/** So long the content may take to come; later the operator has begun anew. */
const PATIENCE_MS = 5000;

/** What scrolls comes back as it was left. */
export function useScrollPlace(scroller: HTMLElement | null, name: string): void {
  useEffect(() => (scroller ? keepScrollPlace(scroller, `scroll ${name}`) : undefined), [scroller, name]);
}

/** A hidden tab leaves the page and forgets where it was scrolled to, and content may come late. */
function keepScrollPlace(scroller: HTMLElement, name: string): () => void {
  let isSeen = false;
  let returnsUntil = 0;
  const giveUp = () => {
    returnsUntil = 0;
    content.disconnect();
  };
  const goBack = () => {
    const place = kept(name, 0);
    if (performance.now() > returnsUntil) return giveUp();
    scroller.scrollTop = place;
    if (Math.abs(scroller.scrollTop - place) < 1) giveUp();
  };
  const content = new MutationObserver(goBack);
  const size = new ResizeObserver(() => {
    const wasSeen = isSeen;
    isSeen = scroller.clientHeight > 0;
    if (!isSeen || wasSeen) return;
    returnsUntil = performance.now() + PATIENCE_MS;
    content.observe(scroller, { childList: true, subtree: true });
    goBack();
  });
  size.observe(scroller);
  const own = new AbortController();
  const listen = { signal: own.signal, passive: true };
  scroller.addEventListener(
    'scroll',
    () => {
      if (isSeen && returnsUntil === 0) keep(name, scroller.scrollTop);
    },
    listen,
  );
  for (const hand of ['wheel', 'pointerdown', 'keydown']) scroller.addEventListener(hand, giveUp, listen);
  return () => {
    own.abort();
    size.disconnect();
    content.disconnect();
  };
}

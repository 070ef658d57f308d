import './ui.css';
import { type ReactNode, useEffect, useRef } from 'react';
import { keep, kept } from './useKeptState.ts';

interface Props {
  /** Keeps its scroll place under this name: the panel's id. */
  id: string;
  /** Stands still above what scrolls: a "ui-bar" with the search. */
  head?: ReactNode;
  /** Stands still below it. */
  foot?: ReactNode;
  className?: string;
  bodyClass?: string;
  children: ReactNode;
}

/** So long the content may take to come; later the operator has begun anew. */
const PATIENCE_MS = 5000;

/**
 * What stands in a tab, a page or a window of its own. It comes back scrolled as it was left; its search and filters do
 * so with `useKeptState`.
 */
export function Panel({ id, head, foot, className = '', bodyClass = '', children }: Props) {
  const body = useRef<HTMLDivElement>(null);
  useEffect(() => (body.current ? keepScrollPlace(body.current, `scroll ${id}`) : undefined), [id]);
  return (
    <div className={`ui-pane ${className}`}>
      {head}
      <div ref={body} className={`ui-pane-body ${bodyClass}`}>
        {children}
      </div>
      {foot}
    </div>
  );
}

/** A hidden tab leaves the page and forgets where it was scrolled to, and content may come late. */
function keepScrollPlace(body: HTMLElement, name: string): () => void {
  let isSeen = false;
  let returnsUntil = 0;
  const giveUp = () => {
    returnsUntil = 0;
    content.disconnect();
  };
  const goBack = () => {
    const place = kept(name, 0);
    if (performance.now() > returnsUntil) return giveUp();
    body.scrollTop = place;
    if (Math.abs(body.scrollTop - place) < 1) giveUp();
  };
  const content = new MutationObserver(goBack);
  const size = new ResizeObserver(() => {
    const wasSeen = isSeen;
    isSeen = body.clientHeight > 0;
    if (!isSeen || wasSeen) return;
    returnsUntil = performance.now() + PATIENCE_MS;
    content.observe(body, { childList: true, subtree: true });
    goBack();
  });
  size.observe(body);
  const onScroll = () => {
    if (isSeen && returnsUntil === 0) keep(name, body.scrollTop);
  };
  const own = new AbortController();
  body.addEventListener('scroll', onScroll, { signal: own.signal, passive: true });
  for (const hand of ['wheel', 'pointerdown', 'keydown'])
    body.addEventListener(hand, giveUp, { signal: own.signal, passive: true });
  return () => {
    own.abort();
    size.disconnect();
    content.disconnect();
  };
}

import type { CSSProperties } from 'react';

/** A wrapper that takes no part in the layout. */
export const neutral: CSSProperties = { display: 'contents' };
export const hidden: CSSProperties = { display: 'none' };

const wrappers = '[data-kf], [data-element-states], [data-emph]';

/** The node that an element draws, below the wrappers around it. */
export function drawnNode(wrapper: Element | null): HTMLElement | null {
  const child = wrapper?.firstElementChild;
  if (!(child instanceof HTMLElement)) return null;
  return child.matches(wrappers) ? drawnNode(child) : child;
}

import type { CSSProperties } from 'react';
import { elementWrappers } from '../../../core/frame/overlayContent.ts';

/** A wrapper that takes no part in the layout. */
export const neutral: CSSProperties = { display: 'contents' };
export const hidden: CSSProperties = { display: 'none' };

/** The node that an element draws, below the wrappers around it. */
export function drawnNode(wrapper: Element | null): HTMLElement | null {
  const child = wrapper?.firstElementChild;
  if (!(child instanceof HTMLElement)) return null;
  return child.matches(elementWrappers) ? drawnNode(child) : child;
}

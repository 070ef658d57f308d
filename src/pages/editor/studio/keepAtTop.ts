import { whileSettling } from '../../core/ui/whileSettling.ts';

/** Scrolls it to the top, and holds it there while the rest is still loading. Answers the end of it. */
export const keepAtTop = (element: Element): (() => void) =>
  whileSettling(element.parentElement, () => element.scrollIntoView({ block: 'start' }));

// Where the keyboard goes when a page of the home opens: to the card that was opened last, else to the page's heading.

import { focusWhenFree } from '../state/focusWhenFree.ts';

/** Of the list of designs. */
let opened: string | null = null;

export function noteOpenedCard(key: string | null): void {
  opened = key;
}

/** In which lists usually arrive. */
const CARD_MS = 1000;

/** Answers the end of it. */
export function focusPage(page: Element): () => void {
  const key = opened;
  opened = null;
  return focusWhenFree((passedMs) => {
    const card = key === null ? null : page.querySelector<HTMLElement>(`[data-design="${CSS.escape(key)}"]`);
    const heading = page.querySelector<HTMLElement>('[data-hub-heading]');
    return card ?? (key === null || passedMs > CARD_MS ? heading : null);
  });
}

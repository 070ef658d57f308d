import { hasContent } from '../frame/overlayContent.ts';
import { unreadableUnder } from '../frame/unreadable.ts';
import { tellUnreadable } from '../frame/yielding.ts';
import type { OverlayHubClient } from './hubClient.ts';

/** Each look makes the browser work out its styles, in the midst of moving graphics. */
const CHECK_MS = 250;
/** What can be read takes a closer look: at every fourth, once a frame is drawn and time is left until the next. */
const READ_EVERY = 4;
/** Looks after something has come: it may still be on its way in the first of them. */
const FRESH = 2;
const READ_BY_MS = 1000;
/** A card that goes from one car to the next is away for a moment. */
const GONE_MS = 300;

/**
 * Keeps telling the service what can be seen on this page, so that the operator's lamps need not guess; null on a page that
 * only shows him the same.
 */
export function reportSeenOverlays(to: Pick<OverlayHubClient, 'reportSeen'> | null): void {
  /** Overlay key → when it was seen last. */
  const seenAt = new Map<string, number>();
  let unreadable: Readonly<Record<string, string>> = {};
  let before = '';
  let looks = 0;
  setInterval(() => {
    const now = performance.now();
    const covered: Record<string, string> = {};
    const visible: HTMLElement[] = [];
    const drawn: HTMLElement[] = [];
    for (const root of document.querySelectorAll<HTMLElement>('[data-overlay]')) {
      const { overlay = '', coveredBy, rival = coveredBy } = root.dataset;
      if (rival) covered[overlay] = rival;
      else if (hasContent(root) && root.checkVisibility({ opacityProperty: true })) visible.push(root);
      if (root === visible.at(-1) || (isYielding(root) && hasContent(root))) drawn.push(root);
    }
    const up = keysOf(visible);
    const drawnKeys = keysOf(drawn);
    const coveredKeys = new Set(Object.keys(covered));
    const names = [...drawnKeys].join();
    if (names !== before) looks = -FRESH;
    else if (looks++ < 0 || looks % READ_EVERY === 0)
      requestIdleCallback(
        () => {
          unreadable = unreadableUnder(drawn);
          tellUnreadable(unreadable, drawnKeys, coveredKeys);
        },
        { timeout: READ_BY_MS },
      );
    before = names;
    for (const overlay of up) {
      const by = unreadable[overlay];
      // What lay over it may have gone since the last closer look.
      if (by !== undefined && up.has(by)) covered[overlay] = by;
      else seenAt.set(overlay, now);
    }
    // Of several the one that viewers see.
    for (const key of Object.keys(covered)) covered[key] = topOf(covered, key);
    for (const [key, at] of seenAt) if (covered[key] || now - at > GONE_MS) seenAt.delete(key);
    const keys = [...seenAt.keys()].sort();
    to?.reportSeen({ keys, ...(Object.keys(covered).length > 0 && { covered }) });
  }, CHECK_MS);
}

/** Whether viewers would see it if it made no room. */
const isYielding = (root: HTMLElement) =>
  root.dataset.yields !== undefined &&
  root.dataset.yields === root.dataset.coveredBy &&
  root.checkVisibility();
const keysOf = (roots: readonly HTMLElement[]) => new Set(roots.map(({ dataset }) => dataset.overlay ?? ''));

/** What lies over it and under nothing else; two that lie over each other end the search. */
function topOf(covered: Readonly<Record<string, string>>, key: string): string {
  const passed = new Set([key]);
  let top = covered[key] ?? key;
  for (let next = covered[top]; next !== undefined && !passed.has(next); next = covered[top]) {
    passed.add(top);
    top = next;
  }
  return top;
}

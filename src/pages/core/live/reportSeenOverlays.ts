import { hasContent } from '../frame/overlayContent.ts';
import type { OverlayHubClient } from './hubClient.ts';

/** Each look makes the browser work out its styles, in the midst of moving graphics. */
const CHECK_MS = 250;
/** A card that goes from one car to the next is away for a moment. */
const GONE_MS = 300;

/** Keeps telling the service what can be seen on this page, so that the operator's lamps need not guess. */
export function reportSeenOverlays(to: Pick<OverlayHubClient, 'reportSeen'>): void {
  /** Overlay key → when it was seen last. */
  const seenAt = new Map<string, number>();
  setInterval(() => {
    const now = performance.now();
    const covered: Record<string, string> = {};
    for (const root of document.querySelectorAll<HTMLElement>('[data-overlay]')) {
      const { overlay = '', coveredBy } = root.dataset;
      if (!hasContent(root)) continue;
      if (coveredBy) covered[overlay] = coveredBy;
      else if (root.checkVisibility({ opacityProperty: true })) seenAt.set(overlay, now);
    }
    for (const [key, at] of seenAt) if (now - at > GONE_MS) seenAt.delete(key);
    const keys = [...seenAt.keys()].sort();
    to.reportSeen({ keys, ...(Object.keys(covered).length > 0 && { covered }) });
  }, CHECK_MS);
}

import { useEffect, useState } from 'react';
import { useTopicKnown } from '../../core/live/topicHooks.ts';
import { isFetchingPages } from '../../core/page/lazyPage.ts';

/** What has just been fetched may fetch more, and asks for its data. */
const QUIET_MS = 150;
/** A dead connection must not hold up the show for good. */
const LONGEST_WAIT_MS = 2000;

/**
 * True until what is on air can be drawn on a page that opens. It comes in one piece then: otherwise each graphic would
 * come with its own code, and some would flash up in the place of those that cover them.
 */
export function useOpening(): boolean {
  const [isOpening, setOpening] = useState(true);
  const isKnown = useTopicKnown('session');
  useEffect(() => {
    if (!isKnown) return;
    const start = performance.now();
    let quietSince = start;
    let frame = requestAnimationFrame(function look() {
      const now = performance.now();
      if (isFetchingPages()) quietSince = now;
      if (now - quietSince > QUIET_MS || now - start > LONGEST_WAIT_MS) setOpening(false);
      else frame = requestAnimationFrame(look);
    });
    return () => cancelAnimationFrame(frame);
  }, [isKnown]);
  return isOpening;
}

import { useEffect, useState } from 'react';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

/** What is on air comes first, also on a busy machine. */
const START_MS = 1500;

/**
 * Has the code of every overlay at hand before the operator switches it on. Answers whether what is on air has had its
 * time to come.
 */
export function usePreparedOverlays(): boolean {
  const themeId = useTopic('session', ({ theme }) => theme?.themeId);
  const [hasStarted, setStarted] = useState(false);
  useEffect(() => {
    // Nothing is on air before.
    if (!themeId) return;
    let isLeaving = false;
    const prepare = async () => {
      setStarted(true);
      const { prepareOverlay } = await import('../sessionPreparer.ts');
      for (const { key } of overlayRegistry) {
        const session = getOverlayHubClient().lastPayload('session');
        if (isLeaving || !session) return;
        await prepareOverlay(key, session).catch(() => {});
      }
    };
    // What can't be had now is asked for again when it is shown.
    const start = setTimeout(() => void prepare().catch(() => {}), START_MS);
    return () => {
      isLeaving = true;
      clearTimeout(start);
    };
  }, [themeId]);
  return hasStarted;
}

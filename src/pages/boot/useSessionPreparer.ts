import { useEffect } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { getOverlayHubClient } from '../core/live/pageClient.ts';
import { useTopicKnown } from '../core/live/topicHooks.ts';

/** What is on air comes first, also on a busy machine. */
const START_MS = 1500;

/**
 * From then on another theme, look or overlay is drawn when all of its code is here: on air the old picture stays until
 * then. `only`: the one overlay of this page; undefined for one that shows all.
 */
export function useSessionPreparer(only: OverlayKey | null | undefined): void {
  // A source in OBS may stand there long before the service.
  const isKnown = useTopicKnown('session');
  useEffect(() => {
    if (!isKnown) return;
    const prepareAll = async () => {
      const { sessionPreparer } = await import('../overlays/sessionPreparer.ts');
      const client = getOverlayHubClient();
      const prepare = sessionPreparer(only === undefined ? undefined : only === null ? [] : [only]);
      client.prepareSessions(prepare);
      const session = client.lastPayload('session');
      if (session) await prepare(session);
    };
    // Without its code the page fetches what it needs when it draws it.
    const start = setTimeout(() => void prepareAll().catch(() => {}), START_MS);
    return () => clearTimeout(start);
  }, [only, isKnown]);
}

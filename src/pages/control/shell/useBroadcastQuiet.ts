import { useEffect, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useUpdateStatus } from './update/useUpdateStatus.ts';

const PROBE_MS = 5000;
/** Standings come several times a second while a session runs. */
const STANDINGS_GONE_MS = 10_000;

/**
 * For what must not disturb a show, such as questions and tours. `inSession` is null until the service has told;
 * `quiet` is true only when all that could mean a running show is known and says no.
 */
export function useBroadcastQuiet(): { readonly inSession: boolean | null; readonly quiet: boolean } {
  const inSession = useUpdateStatus()?.inSession ?? null;
  const isLinked = useLinkProbe();
  const hasStandings = useStandingsActivity();
  const isDirected = useSceneValue(
    ({ autoDirector, autoRaceControl }) =>
      (autoDirector.enabled && autoDirector.armed) || (autoRaceControl.enabled && autoRaceControl.armed),
  );
  return { inSession, quiet: inSession === false && isLinked === false && !hasStandings && !isDirected };
}

/** Whether another machine takes part; null while that isn't known. */
function useLinkProbe(): boolean | null {
  const [isLinked, setLinked] = useState<boolean | null>(null);
  useEffect(() => {
    let isGone = false;
    const probe = async () => {
      const linked = await askLinks();
      if (!isGone) setLinked(linked);
    };
    void probe();
    const timer = setInterval(probe, PROBE_MS);
    return () => {
      isGone = true;
      clearInterval(timer);
    };
  }, []);
  return isLinked;
}

async function askLinks(): Promise<boolean | null> {
  try {
    const { relayGetStatus, dataLinkSenderStatus } = getBridge();
    const [relay, sender] = await Promise.all([relayGetStatus?.(), dataLinkSenderStatus?.()]);
    return relay?.state === 'open' || sender?.active === true;
  } catch {
    return null;
  }
}

function useStandingsActivity(): boolean {
  const [isActive, setActive] = useState(false);
  useEffect(() => {
    let gone: ReturnType<typeof setTimeout> | undefined;
    const leave = getOverlayHubClient().on('standings', () => {
      clearTimeout(gone);
      setActive(true);
      gone = setTimeout(() => setActive(false), STANDINGS_GONE_MS);
    });
    return () => {
      leave();
      clearTimeout(gone);
    };
  }, []);
  return isActive;
}

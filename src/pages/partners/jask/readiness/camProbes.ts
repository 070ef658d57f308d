// Whether the relay brings a camera. Nobody needs to see it for that: each is looked at for a moment, one after another,
// and what was found holds for the whole page.
import { useCallback, useSyncExternalStore } from 'react';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { listeners } from '#common/lib/listeners.ts';
import { type CamView, camViewLink } from '../../../core/cameras/camViewLink.ts';
import { watchCamera } from './watchCamera.ts';

export interface CamProbe {
  /** "unset": there is no stream to look at. */
  readonly status: 'live' | 'offline' | 'unset';
  readonly at: number;
}

type ViewOf = (link: CamLink) => CamView | null;

/** The relay's smallest picture will do. The link's own room and password are needed to get in. */
const smallView: ViewOf = (link) => camViewLink(link, { qualityCap: 2 });

export function createCamProbes(viewOf: ViewOf, watch: (url: string) => Promise<'live' | 'offline'>) {
  let found: ReadonlyMap<string, CamProbe> = new Map();
  let queue: Promise<unknown> = Promise.resolve();
  const changes = listeners<void>();

  async function look(link: CamLink): Promise<CamProbe['status']> {
    if (link.streamId.trim() === '') return 'unset';
    const view = viewOf(link);
    if (view?.kind !== 'relay') return view ? 'live' : 'offline';
    const turn = queue.then(() => watch(view.url));
    queue = turn.catch(() => {});
    return turn;
  }

  return {
    subscribe: changes.subscribe,
    all: () => found,
    /** Looks again unless something was found at most so long ago. */
    async probe(link: CamLink, maxAgeMs?: number): Promise<CamProbe> {
      const known = found.get(keyOf(link));
      if (known && maxAgeMs !== undefined && Date.now() - known.at <= maxAgeMs) return known;
      const status = await look(link);
      const now = { status, at: Date.now() };
      found = new Map(found).set(keyOf(link), now);
      changes.emit();
      return now;
    },
  };
}

const probes = createCamProbes(smallView, watchCamera);

/** Looks at one after another until the signal ends it: each costs the machine some seconds. */
export async function probeCams(
  links: readonly CamLink[],
  maxAgeMs: number,
  signal: AbortSignal,
): Promise<void> {
  for (const link of links) {
    if (signal.aborted) return;
    // The others may still be found.
    await probes.probe(link, maxAgeMs).catch(() => {});
  }
}

/** Tells what was found last of a camera; the component renders again with every finding. */
export function useCamProbes(): (link: CamLink) => CamProbe | undefined {
  const found = useSyncExternalStore(probes.subscribe, probes.all);
  return useCallback((link) => found.get(keyOf(link)), [found]);
}

function keyOf({ streamId, params = '' }: CamLink): string {
  return `${streamId.trim()}?${params}`;
}

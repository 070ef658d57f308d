import { useEffect, useMemo, useState } from 'react';
import { onServiceBack } from '../../../core/live/pageClient.ts';
import { useSocketState } from '../../../core/live/sessionHooks.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { serverReachable } from '../../api/studioAccess.ts';
import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { lastPublished, readLastPublished } from '../../look/lastPublished.ts';
import { openLook } from '../../look/openLook.ts';
import { stagedPatch } from '../../look/staged.ts';
import { onStagedElsewhere, readAllStaged } from '../../look/stagedStore.ts';
import { useStore } from '../../state/store.ts';
import { buildDesignList, designKey, type HubDesign } from './designList.ts';

export interface HubDesigns {
  readonly designs: readonly HubDesign[];
  /** Once all lists were there. */
  readonly ready: boolean;
  /** The service doesn't answer: what is shown is from before. */
  readonly isAway: boolean;
  readonly retry: () => Promise<void>;
}

/** All that the operator has made, read again when a page of the home opens. */
export function useHubDesigns(): HubDesigns {
  const graphics = useStore(designs, (now) => now);
  const looks = useStore(openLook(), ({ lists }) => lists);
  const last = useStore(lastPublished, (look) => look);
  const isReachable = useStore(serverReachable, (reachable) => reachable);
  const { lost } = useSocketState();
  const staged = useStagedKeys();
  useEffect(() => {
    void readDesigns();
    return onServiceBack(() => void readDesigns());
  }, []);
  const list = useMemo(
    () =>
      buildDesignList({
        lookDrafts: looks.drafts,
        savedLooks: looks.saved,
        graphics,
        lastPublished: last,
        staged,
      }),
    [looks, graphics, last, staged],
  );
  const ready = graphics.ready && looks.ready;
  return {
    designs: useSteadyOrder(list, ready),
    ready,
    isAway: !isReachable || lost,
    retry: readDesigns,
  };
}

export async function readDesigns(): Promise<void> {
  await Promise.all([reloadDesigns(), openLook().reloadLists(), readLastPublished()]);
}

/** Cards stay where they are while somebody works with them; what is new comes first. */
export function useSteadyOrder<E extends { readonly key: string }>(
  list: readonly E[],
  isWhole: boolean,
): readonly E[] {
  const [places] = useState(() => new Map<string, number>());
  return useMemo(() => {
    if (!isWhole) return list;
    const first = Math.min(0, ...places.values());
    const added = list.filter(({ key }) => !places.has(key));
    for (const [index, { key }] of added.entries()) places.set(key, first - added.length + index);
    return list.toSorted((a, b) => (places.get(a.key) ?? 0) - (places.get(b.key) ?? 0));
  }, [list, isWhole, places]);
}

/** Looks with settings of the show that wait for the air, and graphics that will play as a sting. */
function useStagedKeys(): ReadonlySet<string> {
  const [keys, setKeys] = useState(stagedKeys);
  useEffect(() => onStagedElsewhere(() => setKeys(stagedKeys())), []);
  return keys;
}

function stagedKeys(): ReadonlySet<string> {
  const config = getSceneStore().read();
  const waiting = Object.entries(readAllStaged()).filter(
    ([, staged]) => Object.keys(stagedPatch(config, staged)).length > 0,
  );
  const ofGraphics = designKey('graphic', '');
  // Those of graphics are kept by their whole key.
  return new Set(waiting.map(([id]) => (id.startsWith(ofGraphics) ? id : designKey('broadcast', id))));
}

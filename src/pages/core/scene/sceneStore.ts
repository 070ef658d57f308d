// The page's copy of the scene configuration. Changes go to the service, which answers with the configuration that
// everybody has. At desks they also show at once; pages on air spare the tables that this takes.
import { createContext, use } from 'react';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { OverlayHubClient } from '../live/hubClient.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { firstScene } from './firstScene.ts';

export interface SceneStore {
  read(): SceneConfig;
  subscribe(onChange: () => void): () => void;
  /** False when it could not be sent; then the page shows what it showed before. */
  change(patch: ScenePatch, options?: { forceGrid?: boolean }): boolean;
}

/** A configuration with a change laid over it. */
export type MergeChange = (config: SceneConfig, patch: ScenePatch) => SceneConfig;

/** So long the page trusts its own change over what the service says: answers to older changes are still on their way. */
const OWN_CHANGE_MS = 1500;

export function createSceneStore(
  client: Pick<OverlayHubClient, 'on' | 'lastPayload' | 'setSceneConfig'>,
  /** Null: changes show with the service's answer. */
  mergeNow: () => MergeChange | null,
): SceneStore {
  const changes = listeners<void>();
  let pending: readonly ScenePatch[] = [];
  let answered: SceneConfig | null = null;
  let users = 0;
  let leave: (() => void) | undefined;

  const withPending = (config: SceneConfig) => {
    const merge = mergeNow();
    return merge ? pending.reduce(merge, config) : config;
  };
  const stored = () => client.lastPayload('session')?.sceneConfig ?? firstScene();
  let shown = { stored: stored(), pending, config: stored() };

  function read(): SceneConfig {
    const now = stored();
    if (shown.stored !== now || shown.pending !== pending) {
      shown = { stored: now, pending, config: keepSame(shown.config, withPending(now)) };
    }
    return shown.config;
  }

  function drop(patch: ScenePatch) {
    if (!pending.includes(patch)) return;
    pending = pending.filter((other) => other !== patch);
    changes.emit();
  }

  /** The service may answer several changes at once, so only the last of its answers tells that all have arrived. */
  function dropConfirmed() {
    const now = stored();
    if (now === answered) return;
    answered = now;
    if (keepSame(now, withPending(now)) === now) pending = [];
  }

  return {
    read,
    subscribe(onChange) {
      const stop = changes.subscribe(onChange);
      if (users++ === 0) {
        leave = client.on('session', () => {
          if (pending.length > 0) dropConfirmed();
          if (stored() !== shown.stored || pending !== shown.pending) changes.emit();
        });
      }
      return () => {
        stop();
        if (--users === 0) leave?.();
      };
    },
    change(patch, options) {
      if (!mergeNow()) return client.setSceneConfig(patch, options);
      if (pending.length === 0) answered = stored();
      pending = [...pending, patch];
      const sent = client.setSceneConfig(patch, options);
      if (!sent) {
        pending = pending.filter((other) => other !== patch);
        return false;
      }
      setTimeout(() => drop(patch), OWN_CHANGE_MS);
      changes.emit();
      return true;
    },
  };
}

/** Takes the changes of everything below in place of the service: for drafts that go on air later, or never. */
export const SceneStoreContext = createContext<SceneStore | null>(null);

let pageStore: SceneStore | null = null;
let pageMerge: MergeChange | null = null;

/** For desks: from now on what is changed on this page shows at once. */
export function showChangesAtOnce(merge: MergeChange): void {
  pageMerge = merge;
}

export function getSceneStore(): SceneStore {
  pageStore ??= createSceneStore(getOverlayHubClient(), () => pageMerge);
  return pageStore;
}

export function useSceneStore(): SceneStore {
  return use(SceneStoreContext) ?? getSceneStore();
}

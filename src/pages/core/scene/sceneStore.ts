// The page's copy of the scene configuration. A change shows at once and goes to the service, which answers with the
// configuration that everybody has.
import { createContext, use } from 'react';
import {
  defaultSceneConfig,
  mergeSceneConfig,
  type SceneConfig,
  type ScenePatch,
} from '#common/domain/scene/sceneConfig.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { OverlayHubClient } from '../live/hubClient.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';

export interface SceneStore {
  read(): SceneConfig;
  subscribe(onChange: () => void): () => void;
  /** False when it could not be sent; then the page shows what it showed before. */
  change(patch: ScenePatch, options?: { forceGrid?: boolean }): boolean;
}

/** So long the page trusts its own change over what the service says: answers to older changes are still on their way. */
const OWN_CHANGE_MS = 1500;

export function createSceneStore(
  client: Pick<OverlayHubClient, 'on' | 'lastPayload' | 'setSceneConfig'>,
): SceneStore {
  const changes = listeners<void>();
  let pending: readonly ScenePatch[] = [];
  let answered: SceneConfig | null = null;
  let users = 0;
  let leave: (() => void) | undefined;
  let shown = { stored: defaultSceneConfig, pending, config: defaultSceneConfig };

  const stored = () => client.lastPayload('session')?.sceneConfig ?? defaultSceneConfig;

  function read(): SceneConfig {
    const now = stored();
    if (shown.stored !== now || shown.pending !== pending) {
      const config = pending.reduce<SceneConfig>(mergeSceneConfig, now);
      shown = { stored: now, pending, config: keepSame(shown.config, config) };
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
    if (keepSame(now, pending.reduce<SceneConfig>(mergeSceneConfig, now)) === now) pending = [];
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

export function getSceneStore(): SceneStore {
  pageStore ??= createSceneStore(getOverlayHubClient());
  return pageStore;
}

export function useSceneStore(): SceneStore {
  return use(SceneStoreContext) ?? getSceneStore();
}

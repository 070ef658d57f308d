// The scene configuration for the operator's components: what it says, and how to change it. Graphics on air do with
// `useSceneValue` and `useSceneStore`.
import { useMemo, useSyncExternalStore } from 'react';
import { withChange } from '#common/domain/scene/fullPicture.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneMoment } from '#common/race/sceneMoment.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { createSceneActions, type LiveMoment, type SceneActions } from './sceneActions.ts';
import { createSceneSetters, type SceneSetters } from './sceneSetters.ts';
import { type SceneStore, showChangesAtOnce, useSceneStore } from './sceneStore.ts';
import { createSequenceActions, type SequenceActions } from './sequenceActions.ts';
import { createSequenceState, type SequenceState } from './sequenceState.ts';
import { useSceneValue } from './useSceneValue.ts';

showChangesAtOnce(withChange);

export interface SceneControls {
  readonly setters: SceneSetters;
  readonly actions: SceneActions & SequenceActions;
}

/**
 * The whole configuration, so the component renders again with every change of it: `useSceneValue` is for those who
 * read a part, `useSceneControls` for those who only write. Setters and actions are always the same objects.
 */
export function useSceneConfig(): SceneControls & { readonly config: SceneConfig } {
  const config = useSceneValue(whole);
  const { setters, actions } = useSceneControls();
  return { config, setters, actions };
}

export function useSceneControls(): SceneControls {
  const store = useSceneStore();
  return useMemo(() => controlsOf(store), [store]);
}

/** Tells which sequences are on; the component renders again when one starts or ends. */
export function useSequenceIsOn(): (id: string) => boolean {
  const state = getSequenceState();
  return useSyncExternalStore(state.subscribe, state.test);
}

const whole = (config: SceneConfig) => config;

const controls = new WeakMap<SceneStore, SceneControls>();

function controlsOf(store: SceneStore): SceneControls {
  let known = controls.get(store);
  if (!known) {
    const moment = () => liveMoment(store);
    known = {
      setters: createSceneSetters(store),
      actions: {
        ...createSceneActions(store, moment),
        ...createSequenceActions(store, getSequenceState(), moment),
      },
    };
    controls.set(store, known);
  }
  return known;
}

let sequenceState: SequenceState | null = null;

function getSequenceState(): SequenceState {
  sequenceState ??= createSequenceState(getOverlayHubClient());
  return sequenceState;
}

function liveMoment(store: SceneStore): LiveMoment {
  const client = getOverlayHubClient();
  const session = client.lastPayload('session');
  return {
    ...sceneMoment(store.read(), session, client.lastPayload('standings')),
    session,
    sessionKey: session && sessionKey(session),
  };
}

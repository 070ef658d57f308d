import { useSyncExternalStore } from 'react';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { createStore, type Store } from '../state/store.ts';

/** The race that the canvas shows. Samples beside names of values tell the same one. Null without a canvas. */
export const shownRace: Store<Readonly<Partial<TopicPayloads>> | null> = createStore<Readonly<
  Partial<TopicPayloads>
> | null>(null);

export function useShownRace(): Readonly<Partial<TopicPayloads>> | null {
  return useSyncExternalStore(shownRace.subscribe, shownRace.get);
}

// What runs around the elements of a graphic and tells them more than the broadcast does. A graphic loads only what it
// has a use for.
import type { ComponentType, ReactNode } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { docReads } from './core/docReads.ts';

export interface Surrounding {
  isNeeded(def: GraphicDoc): boolean;
  load(): Promise<ComponentType<SurroundingProps>>;
}

export interface SurroundingProps {
  def: GraphicDoc;
  children: ReactNode;
}

/** The outermost first: each can read what those before it provide. */
// biome-ignore format: one a line
export const surroundings: readonly Surrounding[] = [
  { isNeeded: (def) => docReads(def).types.has('followed'), load: () => import('./live/FollowTarget.tsx').then((m) => m.FollowTarget) },
  { isNeeded: readsSession('status', 'bannerFlag', 'paceModeLabel', 'leaderboard'), load: () => import('./core/values/StatusValues.tsx').then((m) => m.StatusValues) },
  { isNeeded: readsSession('popout'), load: () => import('./core/values/PopoutValues.tsx').then((m) => m.PopoutValues) },
  { isNeeded: readsSession('fastestLapEvent', 'fastestSectorEvent'), load: () => import('./core/values/FastestEvents.tsx').then((m) => m.FastestEvents) },
  { isNeeded: (def) => docReads(def).fields.has('car.secSincePlaceGained') || docReads(def).fields.has('car.secSincePlaceLost'), load: () => import('./core/values/PlaceChanges.tsx').then((m) => m.PlaceChanges) },
  { isNeeded: ({ elements }) => elements.some((el) => 'partStyles' in el), load: () => import('./engine/EnginePartStyles.tsx').then((m) => m.EnginePartStyles) },
  { isNeeded: ({ triggers = [] }) => triggers.length > 0, load: () => import('./triggers/TriggerProvider.tsx').then((m) => m.TriggerProvider) },
  { isNeeded: ({ sequence }) => (sequence?.steps.length ?? 0) > 0, load: () => import('./sequence/SequenceProvider.tsx').then((m) => m.SequenceProvider) },
];

/** Whether a value of the session is bound whose name begins so. */
function readsSession(...names: readonly string[]) {
  return (def: GraphicDoc) =>
    [...docReads(def).fields].some((field) => names.some((name) => field.startsWith(`session.${name}`)));
}

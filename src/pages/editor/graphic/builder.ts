// The graphic that is edited, for everything that stands in its studio.
import { createContext, useContext } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Answer } from '../api/requests.ts';
import type { Edit } from '../doc/edit.ts';
import type { Selection } from '../doc/elements.ts';
import type { History } from '../state/history.ts';
import type { SaveState } from '../state/saving.ts';
import { type Store, useStore } from '../state/store.ts';

export interface GraphicState {
  readonly history: History<GraphicDoc>;
  /** What the canvas shows in place of it: a change under the pointer. */
  readonly tried: GraphicDoc | null;
  readonly selection: Selection;
  /** Not drawn while it is edited. On air they are. */
  readonly hiddenIds: ReadonlySet<string>;
  readonly saving: SaveState;
}

export interface BuilderController extends Pick<Store<GraphicState>, 'get' | 'subscribe'> {
  /** As it is at this moment, not as it was last drawn. */
  readonly draft: GraphicDoc;
  /** One step of the history; steps with the same mark are one. False when nothing changed: the reason is shown. */
  readonly change: (edit: Edit, mark?: string) => boolean;
  /** The same in place of the latest step, if that has the mark: nothing of it stays. */
  readonly replace: (edit: Edit, mark: string) => boolean;
  /** Shows the change on the canvas without making it; null ends that. */
  readonly tryOut: (edit: Edit | null) => void;
  /** Shows the change that a press would make; null ends that. */
  readonly rehearse: (press: (() => void) | null) => void;
  readonly select: (ids: readonly string[], listId?: string) => void;
  readonly setHidden: (ids: ReadonlySet<string>) => void;
  readonly undo: () => void;
  readonly redo: () => void;
  /** Answers when the service has all changes. */
  readonly save: () => Promise<Answer>;
  readonly publish: () => Promise<Answer>;
}

export const BuilderContext = createContext<BuilderController | null>(null);

export function useBuilder(): BuilderController {
  const builder = useContext(BuilderContext);
  if (!builder) throw new Error('Only the studio of a graphic has one');
  return builder;
}

/** A part of the open graphic, or of what is selected in it. */
export function useGraphic<V>(select: (draft: GraphicDoc, state: GraphicState) => V): V {
  return useStore(useBuilder(), (state) => select(state.history.now, state));
}

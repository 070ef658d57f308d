// The look that is open, for everything that stands in its studio, and for the brand in the studio of a graphic.
import { createContext, useContext } from 'react';
import type { LeagueSnapshot } from '../../settings/setups/leagues.ts';
import type { Answer } from '../api/requests.ts';
import type { History } from '../state/history.ts';
import type { BundleTheme, CustomTheme, LookDraft, StagedChanges } from '../state/look.ts';
import type { SaveState } from '../state/saving.ts';
import { type Store, useStore } from '../state/store.ts';
import type { Asked, FoundLook } from './lookFor.ts';
import type { SaveDrops } from './saveDrops.ts';

interface LookLists {
  /** Once all of them were there. Later failures leave them as they are. */
  readonly ready: boolean;
  readonly drafts: readonly CustomTheme[];
  /** The operator's own themes: what was on air, or was saved to them. */
  readonly saved: readonly CustomTheme[];
  readonly bundled: readonly BundleTheme[];
  readonly leagues: LeagueSnapshot;
}

export interface LookState {
  readonly history: History<LookDraft>;
  readonly saving: SaveState;
  /** What previews show in place of it: a change under the pointer. */
  readonly tried: LookDraft | null;
  readonly lists: LookLists;
  /** What the latest save left out. */
  readonly drops: SaveDrops | null;
}

/** A part of a look that could not go on air. */
export interface PublishFailure {
  readonly docId: string;
  readonly docName: string;
  readonly error: string;
}

export interface LookEditor extends Pick<Store<LookState>, 'get' | 'subscribe'> {
  /** As it is at this moment, not as it was last drawn. */
  readonly draft: CustomTheme;
  /** One step of the history; steps with the same mark are one. */
  readonly edit: (change: Partial<CustomTheme> | ((look: CustomTheme) => CustomTheme), mark?: string) => void;
  /** Waits until the look goes on air. */
  readonly stage: (staged: StagedChanges, mark?: string) => void;
  /** Shows the change in all previews without making it; null ends that. */
  readonly tryOut: (change: ((draft: LookDraft) => LookDraft) | null) => void;
  /** Shows the change that a press would make; null ends that. */
  readonly rehearse: (press: (() => void) | null) => void;
  readonly undo: () => void;
  readonly redo: () => void;
  /**
   * Opens what is asked for, once the one that is open is saved, and answers it; without a wish "the look" of the league
   * that is edited. Nothing of a new one is stored before its first change, unless `isKept`. Null: it stays as it was.
   */
  readonly open: (asked?: Asked, isKept?: boolean) => Promise<CustomTheme | null>;
  /** The same without opening it. */
  readonly whichLook: (asked?: Asked) => Promise<FoundLook | null>;
  readonly reloadLists: () => Promise<void>;
  /** Deletes the draft, and opens what the operator's own themes have of it, or else the look on air. */
  readonly discard: () => Promise<Answer>;
  /** Answers when the service has all changes. */
  readonly save: () => Promise<Answer>;
  /** The same, once it has what other windows have stored: whatever leaves the studio begins with that. */
  readonly saveNewest: () => Promise<Answer>;
  /** Answers what could not go on air. */
  readonly applyLive: () => Promise<readonly PublishFailure[]>;
}

export const LookContext = createContext<LookEditor | null>(null);

export function useLookEditor(): LookEditor {
  const editor = useContext(LookContext);
  if (!editor) throw new Error('No look is open here');
  return editor;
}

/** A part of the open look. */
export function useLook<V>(select: (look: CustomTheme, state: LookState) => V): V {
  return useStore(useLookEditor(), (state) => select(state.history.now.look, state));
}

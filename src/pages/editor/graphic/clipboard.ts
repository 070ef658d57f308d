// Copied elements and styles, for all graphics of this window. They bring along what they need, clips too.
import { overStyle } from '#common/document/format/paints.ts';
import { graphicClipIds } from '#common/document/graphicClipIds.ts';
import { clipMediaPath } from '#common/domain/localPaths.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Edit } from '../doc/edit.ts';
import { activeElement, patchElements } from '../doc/elements.ts';
import { extractSubset, mergeSubset, type Subset, subsetOf, withNeeds } from '../doc/subset.ts';
import { notify } from '../state/notice.ts';
import { createStore, type Store } from '../state/store.ts';
import type { BuilderController } from './builder.ts';
import { canvasPlace } from './canvasPlace.ts';
import { revealSelected } from './useAddElements.ts';
import './graphicTexts.ts';

export interface Clipboard {
  /** Null until something is copied. */
  readonly copied: Subset | null;
  /** A panel that has the copied style. */
  readonly style: Subset | null;
  /** Clips of what is copied are still on their way: it can't be pasted yet. */
  readonly isPreparing: boolean;
}

export const clipboard: Store<Clipboard> = createStore<Clipboard>({
  copied: null,
  style: null,
  isPreparing: false,
});

/** Of the copied elements, by the id of the clip. Somebody may delete a clip before it is pasted. */
let clips: ReadonlyMap<string, Blob> = new Map();

const clipWaitMs = 10_000;

export async function copySelection({ draft, get }: BuilderController): Promise<void> {
  const copied = extractSubset(draft, get().selection);
  if (copied.elements.length === 0) return;
  const ids = [...graphicClipIds([{ elements: copied.elements }])];
  clips = new Map();
  clipboard.set({ ...clipboard.get(), copied, isPreparing: ids.length > 0 });
  if (ids.length === 0) return;
  const fetched = await fetchClips(ids);
  // Something else was copied in the meantime.
  if (clipboard.get().copied !== copied) return;
  clips = fetched ?? clips;
  clipboard.set({ ...clipboard.get(), copied: fetched && copied, isPreparing: false });
  if (!fetched) notify('control.builder.clipboard.clipMissing');
}

/** Into the row that is edited or the list that is selected, where it can take them; else into the graphic. */
export async function pasteClipboard(builder: BuilderController): Promise<void> {
  const { copied, isPreparing } = clipboard.get();
  if (isPreparing) return notify('control.builder.clipboard.preparing');
  if (!copied) return;
  if (clips.size > 0) {
    const { selection } = builder.get();
    notify('control.builder.clipboard.preparing');
    const isStored = await storeClips();
    if (!isStored) return notify('control.builder.clipboard.clipMissing');
    notify(null);
    // Whoever has gone on doesn't want them where he is now.
    if (clipboard.get().copied !== copied || builder.get().selection !== selection) return;
  }
  const { selection } = builder.get();
  const active = activeElement(builder.draft, selection);
  const listId = selection.listId ?? (active?.type === 'repeater' ? active.id : undefined);
  const isPasted = builder.change(mergeSubset(copied, listId, { ...canvasPlace.get(), from: copied.from }));
  if (isPasted) revealSelected(builder);
}

export function copyStyle({ draft, get }: BuilderController): void {
  const element = activeElement(draft, get().selection);
  if (!element) return;
  const { frame, style } = element;
  const holder = { id: 'style', type: 'panel', frame, ...(style && { style }) } as const;
  clipboard.set({ ...clipboard.get(), style: subsetOf(draft, [holder]) });
}

/** To all that is selected. What the copied style doesn't say stays as it is. */
export function pasteStyle(builder: BuilderController): void {
  const { style } = clipboard.get();
  if (style) builder.change(withStyleOf(style));
}

const withStyleOf =
  (copied: Subset): Edit =>
  (doc, selection) => {
    if (copied.isBroken) return { refused: 'control.builder.clipboard.rejected' };
    const { doc: next, elements } = withNeeds(doc, copied);
    const style = elements[0]?.style ?? {};
    const changed = patchElements((element) => ({ style: overStyle(element.style, style) }))(next, selection);
    return changed === next ? doc : changed;
  };

/** Null when one can't be had. */
async function fetchClips(ids: readonly string[]): Promise<ReadonlyMap<string, Blob> | null> {
  const fetched = new Map<string, Blob>();
  for (const id of ids) {
    const response = await fetch(overlayBaseUrl() + clipMediaPath(id), {
      signal: AbortSignal.timeout(clipWaitMs),
    }).catch(() => null);
    const bytes = response?.ok ? await response.blob().catch(() => null) : null;
    if (!bytes?.size) return null;
    fetched.set(id, bytes);
  }
  return fetched;
}

/** The service reckons the id of a clip from its bytes: another one means that they have changed on the way. */
async function storeClips(): Promise<boolean> {
  for (const [id, bytes] of clips) {
    const answer = await editorApi.uploadClip(bytes, 'Animated graphic');
    if (!answer.ok || answer.record.id !== id) return false;
  }
  return true;
}

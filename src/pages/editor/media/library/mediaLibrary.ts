// The one copy of the pictures that all graphics share, for all views of the page.
import type { LibraryItem, MediaLibrary, MediaLibraryAction } from '#common/domain/mediaLibrary.ts';
import { editorApi } from '../../api/editorApi.ts';
import { createStore, type Store } from '../../state/store.ts';

export interface MediaLibraryView {
  /** Null before it was there for the first time. */
  readonly state: MediaLibrary | null;
  /** They came with bundles and can't be changed here. */
  readonly imported: readonly LibraryItem[];
  /** It is being read or changed; nothing else begins meanwhile. */
  readonly busy: boolean;
  readonly error: string | null;
  readonly errorFrom: 'load' | 'change' | null;
}

const rested = { busy: false, error: null, errorFrom: null } as const;
export const mediaLibrary: Store<MediaLibraryView> = createStore<MediaLibraryView>({
  state: null,
  imported: [],
  ...rested,
});

const change = (next: Partial<MediaLibraryView>) => mediaLibrary.set({ ...mediaLibrary.get(), ...next });

/** What is known stays when it can't be read. */
export async function loadMediaLibrary(): Promise<void> {
  if (mediaLibrary.get().busy) return;
  change({ ...rested, busy: true });
  const [answer, imported] = await Promise.all([editorApi.getMediaLibrary(), editorApi.listImportedMedia()]);
  change({
    ...rested,
    imported,
    ...(answer.ok ? { state: answer.state } : { error: answer.error, errorFrom: 'load' }),
  });
}

type Change = MediaLibraryAction extends infer A
  ? A extends unknown
    ? Omit<A, 'expectedRevision'>
    : never
  : never;

/** False when it wasn't made: the reason is in the store, or the library isn't there yet. */
export async function changeMediaLibrary(wanted: Change): Promise<boolean> {
  const { state, busy } = mediaLibrary.get();
  if (!state || busy) return false;
  change({ ...rested, busy: true });
  const answer = await editorApi.updateMediaLibrary({
    ...wanted,
    expectedRevision: state.revision,
  } as MediaLibraryAction);
  change({
    ...rested,
    ...(answer.ok ? { state: answer.state } : { error: answer.error, errorFrom: 'change' }),
  });
  return answer.ok;
}

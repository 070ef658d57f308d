import { useCallback, useEffect, useMemo } from 'react';
import { editorApi } from '../../../api/editorApi.ts';
import { loadMediaLibrary, mediaLibrary } from '../../../media/library/mediaLibrary.ts';
import { createStore, type Store, useStore } from '../../../state/store.ts';
import { type HubDesigns, useSteadyOrder } from '../../designs/useHubDesigns.ts';
import { buildProjectList, type KeptLists, type Project } from './projectList.ts';

/** What stands beside the designs, as it was read last. Pictures are in the library that all views share. */
const kept: Store<Omit<KeptLists, 'pictures'> | null> = createStore<Omit<KeptLists, 'pictures'> | null>(null);

/** Also once something was brought in while the page is open. */
export async function readKept(): Promise<void> {
  // The library holds whole pictures: it is read once, and follows what is changed in this window.
  const pictures = mediaLibrary.get().state ? null : loadMediaLibrary();
  const [templates, bundles, clips] = await Promise.all([
    editorApi.listMyTemplates(),
    editorApi.listBundles(),
    editorApi.listClips(),
    pictures,
  ]);
  kept.set({ templates, bundles, clips: clips.ok ? clips.records : [] });
}

/** All projects, read again when the page opens. What can't be read is left out. */
export function useProjectList({ designs, ready, retry }: HubDesigns): {
  readonly projects: readonly Project[];
  readonly ready: boolean;
  readonly reload: () => Promise<void>;
} {
  const lists = useStore(kept, (now) => now);
  const pictures = useStore(mediaLibrary, ({ state }) => state?.items);
  useEffect(() => void readKept(), []);
  const isReady = ready && lists !== null;
  const list = useMemo(
    () =>
      buildProjectList(designs, {
        templates: [],
        bundles: [],
        clips: [],
        ...lists,
        pictures: pictures ?? [],
      }),
    [designs, lists, pictures],
  );
  const reload = useCallback(async () => void (await Promise.all([retry(), readKept()])), [retry]);
  return { projects: useSteadyOrder(list, isReady), ready: isReady, reload };
}

// The one list of the operator's graphics.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { getJson } from '../api/requests.ts';
import { noteListed } from '../api/revisions.ts';
import { createStore, type Store } from '../state/store.ts';

export interface Designs {
  /** Once both lists were there. Later failures leave them as they are. */
  readonly ready: boolean;
  readonly drafts: readonly GraphicDoc[];
  readonly published: readonly GraphicDoc[];
}

export const designs: Store<Designs> = createStore<Designs>({ ready: false, drafts: [], published: [] });

export async function reloadDesigns(): Promise<void> {
  const [drafts, published] = await Promise.all([listOf('/overlays'), listOf('/overlays/published')]);
  if (!drafts || !published) return;
  noteListed(drafts);
  designs.set({ ready: true, drafts, published });
}

/** After one was saved: the list follows without being read again. */
export function noteSavedDraft(doc: GraphicDoc): void {
  const { drafts, ...others } = designs.get();
  designs.set({ ...others, drafts: withDoc(drafts, doc) });
}

/** Publishing stores it as the draft, too. */
export function notePublished(doc: GraphicDoc): void {
  const { drafts, published, ready } = designs.get();
  designs.set({ ready, drafts: withDoc(drafts, doc), published: withDoc(published, doc) });
}

const withDoc = (docs: readonly GraphicDoc[], doc: GraphicDoc) => [
  ...docs.filter(({ id }) => id !== doc.id),
  doc,
];

async function listOf(path: string): Promise<readonly GraphicDoc[] | null> {
  const answer = await getJson<{ overlays?: readonly GraphicDoc[] }>(path);
  return answer.ok ? (answer.overlays ?? []) : null;
}

import type { GraphicDoc } from '#common/document/format/document.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';
import { editorApi } from '../api/editorApi.ts';
import { getJson, readList } from '../api/requests.ts';
import { notePublished } from '../graphic/designs.ts';
import { markSting } from '../graphic/markSting.ts';
import type { CustomTheme } from '../state/look.ts';
import type { PublishFailure } from './lookEditor.ts';

interface OnAir {
  readonly overlays: readonly GraphicDoc[];
  /** Drafts that viewers have as a pack has brought them. */
  readonly delivered?: readonly GraphicDoc[];
}

/**
 * Publishes the graphics that the look names and viewers don't have yet. Those that are published stay as they are,
 * since they may be on air elsewhere. Answers what could not be published.
 */
export async function publishReferencedDrafts({
  sceneOverrides = {},
  pageOverrides,
}: Pick<CustomTheme, 'sceneOverrides' | 'pageOverrides'>): Promise<readonly PublishFailure[]> {
  const overrides = sceneAndPageOverrides({ sceneOverrides, pageOverrides });
  const ids = [...new Set(Object.values(overrides))].filter((id) => id !== '');
  if (ids.length === 0) return [];
  const [drafts, onAir] = await Promise.all([
    readList<GraphicDoc>('/overlays', 'overlays'),
    getJson<OnAir>('/overlays/published'),
  ]);
  // Without the second list, changes of what is on air would go out too.
  if (!drafts || !onAir.ok) return ids.map((id) => ({ docId: id, docName: id, error: 'network' }));
  const published = [...onAir.overlays, ...(onAir.delivered ?? [])];
  const missing = drafts
    .filter(({ id }) => ids.includes(id) && !published.some((doc) => doc.id === id))
    .map(markSting);
  if (missing.length === 0) return [];
  const all = await editorApi.publishOverlays(missing);
  if (all.ok) {
    missing.forEach(notePublished);
    return [];
  }
  // One by one, so that only those are named that really fail.
  const failures: PublishFailure[] = [];
  for (const doc of missing) {
    const answer = await editorApi.publishOverlay(doc);
    if (answer.ok) notePublished(doc);
    else failures.push({ docId: doc.id, docName: doc.name || doc.id, error: answer.error });
  }
  return failures;
}

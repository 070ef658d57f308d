import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { overlayBaseUrl } from '../../core/server/serverAddress.ts';

export type GraphicDocAnswer =
  /** `raw` is the answer as it came, to see whether it has changed. */
  | { readonly kind: 'found'; readonly def: Readonly<Record<string, unknown>>; readonly raw: string }
  | { readonly kind: 'missing' }
  /** Nothing is known about it: the service is away, or gave no answer that can be read. */
  | { readonly kind: 'unavailable' };

/** Fetches one of the operator's graphics: as published, or as it stands in the editor. */
export async function fetchGraphicDoc(
  id: string,
  draft: boolean,
  signal?: AbortSignal,
): Promise<GraphicDocAnswer> {
  const path = draft ? '/api/editor/overlay' : '/api/overlays/published';
  try {
    const response = await fetch(`${overlayBaseUrl()}${path}?id=${encodeURIComponent(id)}`, {
      cache: 'no-store',
      ...(signal && { signal }),
    });
    if (response.status === 404) return { kind: 'missing' };
    if (!response.ok) return { kind: 'unavailable' };
    const raw = await response.text();
    const answer: unknown = JSON.parse(raw);
    if (!isRecord(answer) || !answer.ok) return { kind: 'unavailable' };
    if (!isRecord(answer.overlay)) return { kind: 'missing' };
    return { kind: 'found', def: migrateGraphicDoc(answer.overlay), raw };
  } catch {
    return { kind: 'unavailable' };
  }
}

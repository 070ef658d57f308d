import { graphicRoute } from '#common/domain/overlays/lookup.ts';
import { hubPort } from '../../core/server/serverAddress.ts';

/** What OBS is given to show a custom graphic: as published, or as it stands in the editor. */
export function graphicAddress(id: string, { draft = false } = {}): string {
  return `http://127.0.0.1:${hubPort()}/#${graphicRoute(id)}${draft ? '?draft=1' : ''}`;
}

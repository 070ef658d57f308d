import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { PageFocus } from '../../core/windows/controlNavigation.ts';
import { goTo } from '../state/intent.ts';
import { restyleOverlay } from './looks/enterLook.ts';

/** What was shown before: the page is drawn anew whenever somebody comes back to it. */
const shown = new WeakSet<PageFocus>();

/** Opens what was asked for by its key: a graphic of the operator's own, or a built-in overlay in the look. */
export async function openDesignOf(focus: PageFocus): Promise<void> {
  if (shown.has(focus)) return;
  shown.add(focus);
  const docId = graphicIdOfKey(focus.section);
  if (docId === null) await restyleOverlay(focus.section);
  else await goTo({ editor: { kind: 'graphic', design: null, docId } });
}

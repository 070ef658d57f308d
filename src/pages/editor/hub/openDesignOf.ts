import type { PageFocus } from '../../core/windows/controlNavigation.ts';
import { goTo } from '../state/intent.ts';

/** What was shown before: the page is drawn anew whenever somebody comes back to it. */
const shown = new WeakSet<PageFocus>();

/** Opens the overlay that was asked for in the look, large and with all its settings. */
export async function openDesignOf(focus: PageFocus): Promise<void> {
  if (shown.has(focus)) return;
  shown.add(focus);
  const { openPage, showLook } = await import('../broadcast/scenes/lookView.ts');
  const scene = focus.section;
  if (!(await goTo({ editor: { kind: 'broadcast', scene } }))) return;
  if (openPage(scene)) showLook({ kind: 'pages' });
}

import { openLook } from '../../look/openLook.ts';
import { goTo } from '../../state/intent.ts';

/** Opens the look that the operator works on for this broadcast or league. `overlayKey`: the overlay to begin with. */
export async function enterLook(overlayKey?: string): Promise<boolean> {
  await openLook().open();
  return goTo({ editor: { kind: 'broadcast', ...(overlayKey !== undefined && { overlayKey }) } });
}

/** Opens the built-in overlay in that look, large and with all its settings. */
export async function restyleOverlay(overlayKey: string): Promise<void> {
  const { openPage, showLook } = await import('../../broadcast/scenes/lookView.ts');
  if ((await enterLook(overlayKey)) && openPage(overlayKey)) showLook({ kind: 'pages' });
}

import { openLook } from '../../look/openLook.ts';
import { goTo } from '../../state/intent.ts';

/** Opens the look that the operator works on for this broadcast or league. `scene`: the overlay to begin with. */
export async function enterLook(scene?: string): Promise<boolean> {
  await openLook().open();
  return goTo({ editor: { kind: 'broadcast', ...(scene !== undefined && { scene }) } });
}

/** Opens the built-in overlay in that look, large and with all its settings. */
export async function restyleOverlay(scene: string): Promise<void> {
  const { openPage, showLook } = await import('../../broadcast/scenes/lookView.ts');
  if ((await enterLook(scene)) && openPage(scene)) showLook({ kind: 'pages' });
}

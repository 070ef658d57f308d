import { isCheckOpen } from '../../checks/sheet/isCheckOpen.ts';
import { goTo, place } from '../../state/intent.ts';

/** All findings of the look, in its studio: other pages that publish it have no sheet for them. */
export async function openLookCheck(): Promise<void> {
  const now = place.get();
  const editor = 'editor' in now ? now.editor : undefined;
  const back = editor?.kind === 'graphic' ? editor.back : undefined;
  const isThere = editor?.kind === 'broadcast';
  if (isThere || (await goTo({ editor: back ?? { kind: 'broadcast' } }))) isCheckOpen.set(true);
}

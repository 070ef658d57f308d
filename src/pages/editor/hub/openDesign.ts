import { openLook } from '../look/openLook.ts';
import { goTo } from '../state/intent.ts';
import type { HubDesign } from './designs/designList.ts';
import { noteOpenedCard } from './pageFocus.ts';

/** Opens a design from its card; who comes back finds the keyboard there. */
export async function openDesign({ kind, key, id }: HubDesign): Promise<void> {
  if (kind === 'broadcast' && !(await openLook().open({ look: id }))) return;
  const editor = kind === 'broadcast' ? ({ kind } as const) : ({ kind, design: null, docId: id } as const);
  if (await goTo({ editor })) noteOpenedCard(key);
}

import type { LeagueBrand } from '../../settings/setups/leagues.ts';
import { editorApi } from '../api/editorApi.ts';
import { setBrand } from './edits.ts';
import { openLook } from './openLook.ts';

/** What is changed in a league's own dialog changes in the look that waits for it, too: publishing would take it back. */
export async function giveLeagueBrand(
  leagueId: string,
  before: LeagueBrand,
  typed: LeagueBrand,
): Promise<void> {
  const texts = Object.entries(typed).map(([field, text]) => [field, text?.trim() || undefined] as const);
  const changed = texts.filter(([field, text]) => text !== (before[field as keyof LeagueBrand] || undefined));
  const editor = openLook();
  const found = await editor.whichLook({ for: 'league', id: leagueId });
  if (!found?.isStored || changed.length === 0) return;
  const edit = setBrand(Object.fromEntries(changed));
  if (found.look.id === editor.draft.id) {
    editor.edit(edit);
    await editor.save();
    return;
  }
  await editorApi.saveDraft(edit(found.look), found.look.updatedAt);
  await editor.reloadLists();
}

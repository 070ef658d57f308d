// What the menu of a card does. Each answers how it went; the lists follow by themselves.
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import type { DesignKind } from '#common/domain/designVersions.ts';
import { editorApi } from '../../api/editorApi.ts';
import type { Answer } from '../../api/requests.ts';
import { deleteDesign, renameGraphic, restoreDeleted, saveCopy } from '../../graphic/designs.ts';
import { openLook } from '../../look/openLook.ts';
import type { CustomTheme } from '../../state/look.ts';
import type { HubDesign } from './designList.ts';
import { readDesigns } from './useHubDesigns.ts';

export async function renameDesign(design: HubDesign, typed: string): Promise<Answer> {
  const name = typed.trim();
  if (name === '' || name === design.name) return { ok: true };
  if (design.kind === 'graphic') return renameGraphic(design.def, name);
  const editor = openLook();
  if (editor.draft.id !== design.id) {
    return saveLook({ ...design.theme, name, updatedAt: new Date().toISOString() });
  }
  editor.edit({ name });
  return editor.save();
}

export async function duplicateDesign(design: HubDesign, name: string): Promise<Answer> {
  if (design.kind === 'graphic') return saveCopy(asNewGraphic(design.def, name), design.def);
  const editor = openLook();
  const copy = editor.draft.id === design.id ? editor.draft : design.theme;
  const found = await editor.whichLook({ copy, name });
  return found ? saveLook(found.look) : { ok: false, error: 'network' };
}

async function saveLook(look: CustomTheme): Promise<Answer> {
  const answer = await editorApi.saveDraft(look);
  if (answer.ok) await openLook().reloadLists();
  return answer;
}

/** To the trash. "on_air": it stays, since it is switched on. */
export async function removeDesign({ kind, id }: HubDesign): Promise<Answer> {
  return kind === 'graphic' ? deleteDesign(id) : removeLook(id);
}

/** What the service could not delete stays in its list, and on its card. */
async function removeLook(id: string): Promise<Answer> {
  const editor = openLook();
  const { drafts, saved } = editor.get().lists;
  const has = (looks: readonly CustomTheme[]) => looks.some((look) => look.id === id);
  const theme = has(saved) ? await editorApi.deleteTheme(id) : ({ ok: true } as const);
  if (!theme.ok) return theme;
  await editor.reloadLists();
  // An open one would be stored again with its next change.
  if (editor.draft.id === id) return editor.discard();
  const draft = has(drafts) ? await editorApi.deleteDraft(id) : theme;
  await editor.reloadLists();
  return draft;
}

/** "exists": something else has its id by now. */
export async function restoreDesign({ kind, id }: HubDesign): Promise<Answer> {
  const ofTrash: DesignKind = kind === 'graphic' ? 'graphic' : 'look';
  const answer = await restoreDeleted(ofTrash, id);
  if (answer.ok) await readDesigns();
  return answer;
}

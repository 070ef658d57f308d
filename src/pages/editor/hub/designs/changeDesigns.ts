// What the menu of a card does. Each answers how it went; the lists follow by themselves.
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import type { DesignKind } from '#common/domain/designVersions.ts';
import { editorApi } from '../../api/editorApi.ts';
import type { Answer } from '../../api/requests.ts';
import {
  deleteDesign,
  designs,
  reloadDesigns,
  renameGraphic,
  restoreDeleted,
  saveCopy,
} from '../../graphic/designs.ts';
import { openLook } from '../../look/openLook.ts';
import type { CustomTheme } from '../../state/look.ts';
import type { HubDesign } from './designList.ts';
import { readDesigns } from './useHubDesigns.ts';

/** Somebody at another machine may have gone on with it since its card was drawn: what he has done stays. */
export async function renameDesign(design: HubDesign, typed: string): Promise<Answer> {
  const name = typed.trim();
  if (name === '' || name === design.name) return { ok: true };
  if (design.kind === 'graphic') {
    const answer = await renameGraphic(design.def, name);
    if (answer.ok || answer.error !== 'revision_conflict') return answer;
    await reloadDesigns();
    const newest = designs.get().drafts.find(({ id }) => id === design.id);
    return newest ? renameGraphic(newest, name) : answer;
  }
  const editor = openLook();
  if (editor.draft.id === design.id) {
    editor.edit({ name });
    return editor.save();
  }
  await editor.reloadLists();
  const draft = editor.get().lists.drafts.find(({ id }) => id === design.id);
  return saveLook(
    { ...(draft ?? design.theme), name, updatedAt: new Date().toISOString() },
    draft?.updatedAt,
  );
}

export async function duplicateDesign(design: HubDesign, name: string): Promise<Answer> {
  if (design.kind === 'graphic') return saveCopy(asNewGraphic(design.def, name), design.def);
  const editor = openLook();
  const copy = editor.draft.id === design.id ? editor.draft : design.theme;
  const found = await editor.whichLook({ copy, name });
  return found ? saveLook(found.look) : { ok: false, error: 'network' };
}

/** `base`: when that was stored from which it was made. */
async function saveLook(look: CustomTheme, base?: string): Promise<Answer> {
  const answer = await editorApi.saveDraft(look, base);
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

// A look whose graphics can be changed layer by layer: a copy of each that its theme has as a template.
import { sceneKeys } from '#common/domain/overlays/lookup.ts';
import type { SceneKey } from '#common/domain/overlays/registry.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { themeSceneTemplates } from '#common/templates/themeScenes.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { editorApi } from '../../api/editorApi.ts';
import { writtenIn } from '../../doc/languages.ts';
import { noteSavedDraft } from '../../graphic/designs.ts';
import type { ThemeEditorController } from '../../look/lookEditor.ts';
import { deriveTheme } from '../../look/record.ts';

const base = 'qor-broadcast-v2';
const templates = Object.entries(themeSceneTemplates[base] ?? {});

export const starterCount = templates.length;
/** The theme draws them as a whole. */
export const starterStays: readonly SceneKey[] = sceneKeys.filter(
  (key) => !templates.some(([scene]) => scene === key),
);

/** Saves the graphics and the look that names them, and opens it. False: nothing was begun. */
export async function startLayered(editor: ThemeEditorController, t: Translate): Promise<boolean> {
  const { createOverlayFromTemplate, findTemplate } = await import('#common/templates/registry.ts');
  const { language = 'en' } = getSceneStore().read();
  const { drafts, saved } = editor.get().lists;
  const source = { kind: 'builtin', id: base, name: findTheme(base)?.name ?? base } as const;
  const look = deriveTheme(source, { others: [...drafts, ...saved] });
  const graphics = templates.flatMap(([scene, id]) => {
    const template = findTemplate(id);
    if (!template) return [];
    const name = `${look.name} — ${t(template.labelKey)}`;
    return [{ scene, doc: writtenIn(createOverlayFromTemplate(template, name, language), language) }];
  });
  const docs = graphics.map(({ doc }) => doc);
  if (!(await editorApi.saveOverlayDrafts(docs)).ok) return false;
  docs.forEach(noteSavedDraft);
  const sceneOverrides = Object.fromEntries(graphics.map(({ scene, doc }) => [scene, doc.id]));
  const stored = await editorApi.saveDraft({ ...look, sceneOverrides });
  if (!stored.ok) return false;
  await editor.reloadLists();
  editor.load(look.id);
  return true;
}

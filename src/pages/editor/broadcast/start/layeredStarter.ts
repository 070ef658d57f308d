// A look whose graphics can be changed layer by layer: a copy of each that its theme has as a template.
import { sceneKeys } from '#common/domain/overlays/lookup.ts';
import type { SceneKey } from '#common/domain/overlays/registry.ts';
import { themeSceneTemplates } from '#common/templates/themeScenes.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { editorApi } from '../../api/editorApi.ts';
import { baseRevision } from '../../api/revisions.ts';
import { noteSavedDraft } from '../../graphic/designs.ts';
import type { LookEditor } from '../../look/lookEditor.ts';

const base = 'qor-broadcast-v2';
const templates = Object.entries(themeSceneTemplates[base] ?? {});

export const starterCount = templates.length;
/** The theme draws them as a whole. */
export const starterStays: readonly SceneKey[] = sceneKeys.filter(
  (key) => !templates.some(([overlayKey]) => overlayKey === key),
);

interface Begun {
  readonly lookId: string;
  /** By overlay, as they were saved. */
  readonly graphics: ReadonlyMap<string, { readonly id: string; readonly revision: string | undefined }>;
}

/** A start whose look couldn't be saved. The next one writes over what there is of it. */
let leftOver: Begun | null = null;

/** Saves the graphics and the look that names them, and opens it. False: nothing was begun. */
export async function startLayered(editor: LookEditor): Promise<boolean> {
  const [{ createOverlayFromTemplate, findTemplate }, { templateTexts }] = await Promise.all([
    import('#common/templates/registry.ts'),
    import('#common/templates/templateTexts.ts'),
  ]);
  const { language = 'en' } = getSceneStore().read();
  const names = templateTexts(language);
  const begun = await editor.whichLook({ theme: base, isBlank: true });
  if (!begun) return false;
  const { lists } = editor.get();
  // It was stored after all, and its graphics are in use.
  if ([...lists.drafts, ...lists.saved].some(({ id }) => id === leftOver?.lookId)) leftOver = null;
  const look = leftOver ? { ...begun.look, id: leftOver.lookId } : begun.look;
  const graphics = templates.flatMap(([overlayKey, id]) => {
    const template = findTemplate(id);
    if (!template) return [];
    const name = `${look.name} — ${names[template.labelKey] ?? template.id}`;
    const doc = createOverlayFromTemplate(template, name, language);
    const left = leftOver?.graphics.get(overlayKey);
    // One that somebody has changed since is his.
    const isFree = left && left.revision === baseRevision(left.id);
    return [{ overlayKey, doc: isFree ? { ...doc, id: left.id } : doc }];
  });
  const docs = graphics.map(({ doc }) => doc);
  const saved = await editorApi.saveOverlayDrafts(docs);
  leftOver = {
    lookId: look.id,
    graphics: new Map(
      graphics.map(({ overlayKey, doc: { id } }) => [overlayKey, { id, revision: baseRevision(id) }]),
    ),
  };
  if (!saved.ok) return false;
  docs.forEach(noteSavedDraft);
  const sceneOverrides = Object.fromEntries(graphics.map(({ overlayKey, doc }) => [overlayKey, doc.id]));
  const stored = await editorApi.saveDraft({ ...look, sceneOverrides });
  if (!stored.ok) return false;
  leftOver = null;
  return (await editor.open({ look: look.id })) !== null;
}

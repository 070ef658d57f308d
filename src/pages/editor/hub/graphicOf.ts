// Finds the graphic that is meant, or begins one. Nothing is stored until it is changed.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { editorApi } from '../api/editorApi.ts';
import { designs, reloadDesigns } from '../graphic/designs.ts';
import type { EditorIntent, TemplateStart } from '../state/intent.ts';

/** Stored, or new from a template; null for what is gone. */
export async function graphicOf(intent: EditorIntent): Promise<GraphicDoc | null> {
  if (intent.kind !== 'graphic') return null;
  if (intent.docId !== undefined) return storedGraphic(intent.docId);
  return startGraphic(intent.start ?? { kind: 'blank' });
}

/** The draft; without one what is on air. */
async function storedGraphic(id: string): Promise<GraphicDoc | null> {
  await reloadDesigns();
  const { drafts, published } = designs.get();
  const stored = [...drafts, ...published].find((doc) => doc.id === id);
  return stored ? (migrateGraphicDoc(stored) as GraphicDoc) : null;
}

async function startGraphic(start: TemplateStart): Promise<GraphicDoc | null> {
  // The library is large, and most who come here have their graphic already.
  const [{ createOverlayFromTemplate, findTemplate }, { templateTexts }] = await Promise.all([
    import('#common/templates/registry.ts'),
    import('#common/templates/templateTexts.ts'),
  ]);
  const { language = 'en' } = getSceneStore().read();
  if (start.kind === 'saved') {
    const saved = (await editorApi.listMyTemplates()).find(({ id }) => id === start.id);
    const design = saved?.def as GraphicDoc | undefined;
    if (!saved || !design) return null;
    return createOverlayFromTemplate(
      { id: saved.id, make: () => structuredClone(design) },
      saved.name ?? design.name,
    );
  }
  const template = findTemplate(start.kind === 'template' ? start.id : 'blank');
  if (!template || start.kind === 'shipped') return null;
  const name = templateTexts(language)[template.labelKey] ?? template.id;
  return createOverlayFromTemplate(template, name, language);
}

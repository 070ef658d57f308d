// A new graphic, from whatever was chosen. Nothing is stored before the operator changes it.
import { asNewGraphic } from '#common/document/asNewGraphic.ts';
import { type GraphicDoc, graphicKinds } from '#common/document/format/document.ts';
import { untitledIn } from '#common/templates/untitledIn.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { overlayNameKey } from '../../core/texts/overlayName.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { editorApi } from '../api/editorApi.ts';
import { builtinDesign } from '../doc/builtinDesign.ts';
import { withUniqueName } from '../doc/designNames.ts';
import { writtenIn } from '../doc/languages.ts';
import { designs, reloadDesigns } from '../graphic/designs.ts';
import type { TemplateStart } from '../state/intent.ts';
import { bringTables } from './bringTables.ts';

/** Null for what is gone. `kind`: as what it is begun; a template of one's own may know that itself. */
export async function startGraphic(start: TemplateStart, kind: string | null): Promise<GraphicDoc | null> {
  // The graphic and the list of designs are fetched side by side. The list must be there before
  // the name is chosen, or a name already taken could go unnoticed.
  const [doc] = await Promise.all([madeFrom(start), designs.get().ready || reloadDesigns()]);
  if (!doc) return doc;
  const { drafts, published } = designs.get();
  // The kind arrives as a plain string, so it is looked up among the known ones. Null or an
  // unknown word leaves what the document itself says, if anything.
  const begunAs = graphicKinds.find((known) => known === kind) ?? doc.begunAs;
  return withUniqueName({ ...doc, ...(begunAs && { begunAs }) }, [...drafts, ...published]);
}

/**
 * Three sources, one result: an own template is copied, a built-in overlay is turned into a
 * graphic, and the rest, the blank one included, comes from the registry. The registry and its
 * texts are imported on demand.
 */
async function madeFrom(start: TemplateStart): Promise<GraphicDoc | null> {
  const [{ createOverlayFromTemplate, findTemplate }, { templateTexts }] = await Promise.all([
    import('#common/templates/registry.ts'),
    import('#common/templates/templateTexts.ts'),
  ]);
  // The language of the scene decides the names and texts of the graphic; English where the scene
  // sets none.
  const { language = 'en' } = getSceneStore().read();
  if (start.kind === 'saved') {
    const saved = (await editorApi.listMyTemplates()).find(({ id }) => id === start.id);
    const def = saved?.def as GraphicDoc | undefined;
    // Covers a template that has been deleted since and one stored without a definition.
    if (!saved || !def) return null;
    // It is no other size of anything, though the one that was kept may have been.
    const { variantOf: _, ...design } = def;
    // The deep copy keeps later changes to the new graphic from reaching into the listed template.
    return asNewGraphic(structuredClone(design), saved.name ?? def.name);
  }
  if (start.kind === 'shipped') {
    // May come back empty, and then so does the method, through the && below.
    const design = builtinDesign(start.theme, start.overlayKey);
    const name = translateIn(language, overlayNameKey(start.overlayKey) ?? start.overlayKey);
    return (
      design &&
      writtenIn(createOverlayFromTemplate({ id: start.overlayKey, make: () => design }, name), language)
    );
  }
  // The blank start is a registry template like the others and differs just in its name, which
  // comes from untitledIn.
  const template = findTemplate(start.kind === 'template' ? start.id : 'blank');
  if (!template) return null;
  const texts = templateTexts(language);
  const name = start.kind === 'blank' ? untitledIn[language] : (texts[template.labelKey] ?? template.id);
  const doc = createOverlayFromTemplate(template, name, language);
  // Few fields are certain here: a template without tables gives undefined, and a text missing in
  // this language shows its key.
  const tables = template.customData?.((key) => texts[key] ?? key);
  // Nothing is written yet. This waits until a draft with this document's id is among the designs,
  // so the id has to be the one that was just made.
  if (tables) bringTables(doc.id, tables);
  return doc;
}

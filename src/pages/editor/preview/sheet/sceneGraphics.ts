// Which graphic opens when the operator edits an overlay of a look. None of it changes what is on air.
import type { DocLanguage, GraphicDoc } from '#common/document/format/document.ts';
import type { Point } from '#common/document/format/style.ts';
import { uniqueDesignName } from '#common/document/uniqueDesignName.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { themeSceneTemplates } from '#common/templates/themeScenes.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { overlayNameKey } from '../../../core/texts/overlayName.ts';
import { fetchGraphicDoc } from '../../../overlays/custom/fetchGraphicDoc.ts';
import { editorApi } from '../../api/editorApi.ts';
import { builtinDesign, findBuiltinDesign } from '../../doc/builtinDesign.ts';
import { dated, designs, noteSavedDraft, reloadDesigns } from '../../graphic/designs.ts';

export type SceneGraphic =
  /** `relink`: the look must name this one from now on; null: it does already. */
  | { readonly ok: true; readonly docId: string; readonly relink: string | null }
  | { readonly ok: false; readonly reason: 'unavailable' | 'no-template' | 'save-failed' };

interface Wanted {
  readonly overlayKey: OverlayKey;
  /** What the look names now. */
  readonly linkedId: string | null;
  /** A copy of the look, or the one that it was copied from, names it too: that one is to stay as it is. */
  readonly isShared: boolean;
  readonly base: string | undefined;
  readonly lookName: string;
  readonly t: Translate;
}

/** Templates that were laid beside the overlay that they copy, and look the same. */
const verified: Readonly<Record<string, ReadonlySet<string>>> = {
  tamsar: new Set(['caution-counter', 'race-recap', 'results', 'fastest-sector']),
};

/** "review": the template comes close to what the theme draws; the operator should look at it. */
export function templateStatus(theme: string, overlayKey: string): 'verified' | 'review' | 'missing' {
  if (!templateOf(theme, overlayKey)) return 'missing';
  return verified[theme]?.has(overlayKey) ? 'verified' : 'review';
}

/**
 * What opens when the overlay is edited. "own": the graphic that the look names; "layers": a copy that can be changed
 * layer by layer; "whole": a graphic with the overlay in it, which can be placed and restyled.
 */
export type SceneEdit = 'own' | 'layers' | 'whole';

/** Null where nothing can. */
export function sceneEditOf(
  base: string | undefined,
  overlayKey: string,
  isLinked: boolean,
): SceneEdit | null {
  if (isLinked) return 'own';
  if (templateOf(base, overlayKey)) return 'layers';
  return builtinDesign(base ?? recommendedTheme, overlayKey) && 'whole';
}

function templateOf(base: string = recommendedTheme, overlayKey: string): string | undefined {
  return themeSceneTemplates[base as ThemeId]?.[overlayKey as OverlayKey];
}

/** Where a new graphic for the overlay stands: as the theme draws it. Null where there is none. */
export async function placeOfScene(base: string, overlayKey: string): Promise<Point | null> {
  const id = templateOf(base, overlayKey);
  const { findTemplate } = await import('#common/templates/registry.ts');
  const design = id === undefined ? builtinDesign(base, overlayKey) : findTemplate(id)?.make();
  return design ? { x: 0, y: 0, ...design.anchor } : null;
}

/** The operator's own graphic for the overlay; where there is none, a new one like what the theme draws. */
export async function graphicForScene(wanted: Wanted): Promise<SceneGraphic> {
  if (!designs.get().ready) await reloadDesigns();
  return wanted.linkedId === null ? newGraphic(wanted) : ownOrCopy(wanted.linkedId, wanted);
}

async function ownOrCopy(id: string, wanted: Wanted): Promise<SceneGraphic> {
  const { drafts, published } = designs.get();
  const own = [...drafts, ...published].find((doc) => doc.id === id);
  if (own && !wanted.isShared) return { ok: true, docId: id, relink: null };
  if (own) return saveCopy(nameInLook(wanted), () => own);
  const builtin = findBuiltinDesign(id);
  if (builtin) return saveCopy(builtin.name, () => builtin.design);
  const answer = await fetchGraphicDoc(id, false, AbortSignal.timeout(ASK_MS));
  if (answer.kind !== 'found') return { ok: false, reason: 'unavailable' };
  const doc = answer.def as unknown as GraphicDoc;
  return saveCopy(doc.name, () => doc);
}

const ASK_MS = 8000;

const nameInLook = ({ lookName, overlayKey, t }: Wanted) =>
  `${lookName} — ${t(overlayNameKey(overlayKey) ?? overlayKey)}`;

async function newGraphic(wanted: Wanted): Promise<SceneGraphic> {
  const { overlayKey, base, lookName } = wanted;
  const id = templateOf(base, overlayKey);
  const { language = 'en' } = getSceneStore().read();
  const whole = id === undefined ? builtinDesign(base ?? recommendedTheme, overlayKey) : null;
  if (whole) {
    return saveCopy(nameInLook(wanted), () => whole, { id: overlayKey, language });
  }
  // The library is large, and most never edit a graphic of a theme.
  const [{ findTemplate }, { templateTexts }] = await Promise.all([
    import('#common/templates/registry.ts'),
    import('#common/templates/templateTexts.ts'),
  ]);
  const template = id === undefined ? undefined : findTemplate(id);
  if (!template) return { ok: false, reason: 'no-template' };
  const name = templateTexts(language)[template.labelKey] ?? template.id;
  return saveCopy(`${lookName} — ${name}`, template.make, {
    id: template.id,
    language,
  });
}

async function saveCopy(
  name: string,
  design: Parameters<typeof import('#common/templates/registry.ts').createOverlayFromTemplate>[0]['make'],
  { id = 'blank', language }: { readonly id?: string; readonly language?: DocLanguage } = {},
): Promise<SceneGraphic> {
  const { createOverlayFromTemplate } = await import('#common/templates/registry.ts');
  const make = (words?: DocLanguage) => structuredClone(design(words));
  // What exists already names no language here, and stays in its own.
  const { drafts, published } = designs.get();
  const doc = createOverlayFromTemplate(
    { id, make },
    uniqueDesignName(name, [...drafts, ...published]),
    language,
  );
  const saved = await editorApi.saveOverlayDraft(doc);
  if (!saved.ok) return { ok: false, reason: 'save-failed' };
  noteSavedDraft(dated(doc, saved));
  return { ok: true, docId: doc.id, relink: doc.id };
}

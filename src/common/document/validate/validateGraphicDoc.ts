// The one gate that custom graphics pass before they are stored, published, taken in or served.
import { normaliseRegionClaim } from '../../domain/regions.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { type CanvasSize, defaultCanvas, isCanvasSize } from '../format/canvas.ts';
import { docLanguages, type GraphicDoc, graphicKinds } from '../format/document.ts';
import { costLimits, docLimits } from '../format/limits.ts';
import { countAnimatedInstances, introCascadeMs } from '../format/motionBudget.ts';
import { normaliseRaceDay } from '../format/raceDay.ts';
import { validateGroups } from '../groups/validateGroups.ts';
import { overlaySchemaVersion } from '../migrateGraphicDoc.ts';
import { elementTimes, validateSequence } from '../sequence.ts';
import { validateAssetDataUrl } from '../validateAssetDataUrl.ts';
import { firstError, isFilledText, isOneOf, isOptional, isText, isWithin } from './checks.ts';
import { type DocContext, docContext } from './context.ts';
import { isJsonWithin } from './isJsonWithin.ts';
import { validateQuickControls } from './quickControls.ts';
import { validateTriggerList } from './triggers.ts';
import { validateElement } from './validateElement.ts';

/** Fields that newer versions may have added stay with it. */
export type StoredGraphic = GraphicDoc & Fields;

/**
 * Warnings are there only when there are some, so an accepted graphic without them has no such
 * key.
 */
export type GraphicDocResult =
  | { readonly ok: true; readonly value: StoredGraphic; readonly warnings?: readonly string[] }
  | { readonly ok: false; readonly error: string };

const VARIANT_ID_LENGTH = 200;

/** The graphic as it is stored, or the code of its first fault. Never throws, whatever it is given. */
export function validateGraphicDoc(document: unknown, now = new Date()): GraphicDocResult {
  if (!isRecord(document)) return { ok: false, error: 'not_an_object' };
  // Before anything walks through it.
  if (!isJsonWithin(document, docLimits.characters)) return { ok: false, error: 'too_large' };
  // The order matters: placeError takes its bounds from the canvas, which identityError has
  // checked just before.
  const headError = identityError(document) ?? placeError(document) ?? assetsError(document.assets);
  if (headError !== null) return { ok: false, error: headError };
  const { elements } = document;
  if (!Array.isArray(elements)) return { ok: false, error: 'elements_invalid' };
  // A quick look at the outer list only. Elements held by others are counted during the walk and
  // compared with the same limit in totalsError.
  if (elements.length > docLimits.elements) return { ok: false, error: 'too_many_elements' };

  const start = docContext(document);
  const triggers = validateTriggerList(document.triggers, start);
  if (triggers.error !== null) return { ok: false, error: triggers.error };
  // Triggers are read first, so that elements are checked with the references known. The spread
  // copies one level only: counts and warnings stay the same objects as in start, and what the
  // trigger check has counted is kept.
  const context: DocContext = { ...start, triggers: triggers.refs };
  // The totals are complete only after the last element, and wholeError casts the document to a
  // GraphicDoc, which needs each element to be valid. Neither step can move up.
  const error =
    firstError(elements, (element) => validateElement(element, context)) ??
    totalsError(context) ??
    wholeError({ ...document, elements }, context);
  if (error !== null) return { ok: false, error };
  // Read at the very end, because both totalsError and wholeError may add to the set.
  const warnings = [...context.warnings];
  return { ok: true, value: storedForm(document, now), ...(warnings.length > 0 && { warnings }) };
}

function identityError({ schemaVersion, id, slug, name, language, canvas }: Fields): string | null {
  // Number.isFinite doesn't convert, so a version given as the text '46' is refused. A missing
  // version counts as 0 below and passes.
  if (!isOptional(schemaVersion, Number.isFinite)) return 'schema_version_invalid';
  if (Number(schemaVersion ?? 0) > overlaySchemaVersion) return 'schema_too_new';
  if (!isFilledText(id)) return 'id_required';
  if (!isFilledText(slug)) return 'slug_required';
  if (!isFilledText(name)) return 'name_required';
  if (!isOptional(language, (word) => isOneOf(word, docLanguages))) return 'language_invalid';
  return isOptional(canvas, isCanvasSize) ? null : 'canvas_invalid';
}

/** Where the graphic stands, and how it comes in. */
function placeError({ id, canvas, box, anchor, stagger, motion, variantOf, region }: Fields): string | null {
  // The canvas has been checked.
  const max = (canvas as CanvasSize | undefined) ?? defaultCanvas;
  if (!isRecord(box) || !Number.isFinite(box.w) || !Number.isFinite(box.h)) return 'box_invalid';
  // Number.MIN_VALUE is the smallest number above zero, so a side of 0 is out of range while 0.5
  // is allowed.
  const isInside = (side: unknown, most: number) => isWithin(side, Number.MIN_VALUE, most);
  if (!isInside(box.w, max.w) || !isInside(box.h, max.h)) return 'box_out_of_range';
  if (anchor !== undefined) {
    if (!isRecord(anchor) || !Number.isFinite(anchor.x) || !Number.isFinite(anchor.y))
      return 'anchor_invalid';
    // The anchor may lie up to one whole canvas away in either direction: with a height of 1080,
    // -1080 passes and -1081 doesn't.
    if (!isWithin(anchor.x, -max.w, max.w) || !isWithin(anchor.y, -max.h, max.h))
      return 'anchor_out_of_range';
  }
  if (!isOptional(stagger, (value) => isRecord(value) && isWithin(value.stepMs, 0, docLimits.staggerMs)))
    return 'stagger_invalid';
  if (!isOptional(motion, (word) => isOneOf(word, ['full', 'reduced', 'off']))) return 'motion_invalid';
  if (variantOf !== undefined) {
    if (!isFilledText(variantOf, VARIANT_ID_LENGTH)) return 'variant_of_invalid';
    // Both are compared as storedForm will write them. An id of ' g1 ' and a variantOf of 'g1 '
    // are the same graphic once trimmed.
    if (variantOf.trim() === String(id).trim()) return 'variant_of_self';
  }
  // Asks only whether the claim can be normalised. A priority of 500 passes here and is brought to
  // 100 when storedForm normalises it again.
  return isOptional(region, (claim) => normaliseRegionClaim(claim) !== null) ? null : 'region_rule_invalid';
}

function assetsError(assets: unknown): string | null {
  if (assets === undefined) return null;
  if (!Array.isArray(assets)) return 'assets_invalid';
  if (assets.length > docLimits.assets) return 'too_many_assets';
  // Runs on from asset to asset through the closure, in bytes of the decoded picture, not
  // characters of the URL. The asset that takes the sum past the limit ends the check; a sum equal
  // to it passes.
  let bytes = 0;
  return firstError(assets, (asset) => {
    if (!isRecord(asset) || !isFilledText(asset.id)) return 'asset_id_required';
    const picture = validateAssetDataUrl(asset.dataUrl);
    if (!picture.ok) return picture.error;
    bytes += picture.bytes;
    return bytes > docLimits.assetBytes ? 'assets_total_too_large' : null;
  });
}

/**
 * A count may equal its max but not pass it, while a warning starts at the warn mark itself.
 * Warnings added before a later fault do no harm, since a refused document is returned without
 * them.
 */
function totalsError({ counts, warnings }: DocContext): string | null {
  const { backdropBlur, filterBlur } = costLimits;
  if (counts.elements > docLimits.elements) return 'too_many_elements';
  if (counts.bindings > docLimits.bindings) return 'too_many_bindings';
  if (counts.backdropBlurs > backdropBlur.max) return 'too_many_backdrop_blur';
  if (counts.backdropBlurs >= backdropBlur.warn) warnings.add('backdrop_blur_high');
  if (counts.filterBlurs > filterBlur.max) return 'too_many_filter_blur';
  if (counts.filterBlurs >= filterBlur.warn) warnings.add('filter_blur_high');
  return null;
}

/** What takes the elements together; each of them is valid by now. */
function wholeError(
  document: Fields & { readonly elements: readonly Fields[] },
  context: DocContext,
): string | null {
  // Groups come before the sequence, because sequenceError filters graphic.groups as a list
  // without testing it.
  const error =
    validateGroups(document, context) ??
    validateQuickControls(document, context) ??
    sequenceError(document as unknown as GraphicDoc, context);
  if (error !== null) return error;
  const graphic = document as unknown as GraphicDoc;
  // Both figures come from the document as a whole, which is why they wait until its groups,
  // controls and sequence have passed.
  const animated = countAnimatedInstances(graphic);
  if (animated > costLimits.animated.max) return 'too_many_animated_instances';
  if (animated >= costLimits.animated.warn) context.warnings.add('motion_heavy');
  return introCascadeMs(graphic) > costLimits.introMs ? 'intro_cascade_too_long' : null;
}

function sequenceError(graphic: GraphicDoc, { triggers }: DocContext): string | null {
  // Groups inside a repeater are left out, so a sequence can't name them; their members are cells
  // of a row and not elements of the outer list.
  const groups = (graphic.groups ?? []).filter(({ repeaterId }) => repeaterId === undefined);
  const triggerIds = [...triggers.snapshots.keys()];
  // Hands over what the sequence may refer to. Triggers bound to a car are filtered out, so only
  // the remaining ones count as session triggers.
  return validateSequence(graphic.sequence, {
    elementIds: new Set(graphic.elements.map(({ id }) => id)),
    groupIds: new Set(groups.map(({ id }) => id)),
    sessionTriggerIds: new Set(triggerIds.filter((id) => !triggers.carScoped.has(id))),
    animMs: elementTimes(graphic.elements),
    groups,
  });
}

/** Fields keep their order, so that a graphic stored twice gives the same file. */
function storedForm({ raceDay, begunAs, ...document }: Fields, now: Date): StoredGraphic {
  // The two fields taken out in the signature can't slip through with the rest: they return below
  // only if they prove usable. All others, known or not, are carried over.
  const { id, slug, name, variantOf, region, createdAt } = document;
  const time = now.toISOString();
  const settings = normaliseRaceDay(raceDay);
  // Writing a key again after the spread changes its value but not its place, so id, slug and name
  // stay where they were. Keys the document lacked, such as a first createdAt, are added behind.
  return {
    ...document,
    schemaVersion: overlaySchemaVersion,
    id: String(id).trim(),
    slug: String(slug).trim(),
    name: String(name).trim(),
    ...(isText(variantOf) && { variantOf: variantOf.trim() }),
    ...(region !== undefined && { region: normaliseRegionClaim(region) }),
    createdAt: isText(createdAt) ? createdAt : time,
    updatedAt: time,
    ...(isOneOf(begunAs, graphicKinds) && { begunAs }),
    ...(settings && { raceDay: settings }),
  } as unknown as StoredGraphic;
}

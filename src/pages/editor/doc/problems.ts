// All that is wrong with a graphic, to be shown before it goes on air. The service stops at the first fault.
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { assetPrefix, type ImageElement } from '#common/document/format/elements.ts';
import { costLimits, docLimits } from '#common/document/format/limits.ts';
import { introCascadeMs } from '#common/document/format/motionBudget.ts';
import { ASSET_MAX_BYTES } from '#common/document/validateAssetDataUrl.ts';
import { isClipId } from '#common/domain/clips.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { bytesOf, capacityOf } from './capacity.ts';
import { faultOf } from './check.ts';
import { elementProblems } from './elementProblems.ts';
import { faultProblem } from './faultProblem.ts';
import { type PictureUse, pictureUses } from './pictures.ts';
import { type Problem, problem, problemOf } from './problem.ts';
import { triggerProblems } from './triggerProblems.ts';
import { type ElementVisit, walkElements } from './walk.ts';

/** They keep it off the air. What is only worth a word, the checks say. */
export const problemsOf: (doc: GraphicDoc) => readonly Problem[] = oncePer((doc) => {
  // This order is the one in which people read the problems, and refusalOf answers with the first
  // new one, so moving a line changes which reason a refused change gets.
  const problems = [
    ...clipProblems(doc),
    ...headProblems(doc),
    ...walkElements(doc).flatMap((visit) => elementProblems(visit, doc)),
    ...amountProblems(doc),
    ...pictureProblems(doc),
    ...triggerProblems(doc),
    ...effectProblems(doc),
  ];
  // The fault is used only when the list is empty; otherwise the same trouble could be told twice,
  // once in the editor's words and once in the service's.
  const fault = faultOf(doc);
  // What only the service looks at.
  return fault !== null && problems.length === 0 ? [faultProblem(fault)] : problems;
});

/** The first thing that a change would spoil. */
export function refusalOf(before: GraphicDoc, after: GraphicDoc): Problem | null {
  // Each run builds new objects, so problems are compared by their JSON text. That text holds vars
  // and items too: the same sentence with another count, or about another element, counts as new.
  const known = new Set(problemsOf(before).map((one) => JSON.stringify(one)));
  // It keeps a graphic off the air, and refuses no change.
  const { key: outOfBounds } = problem('outOfBounds');
  // The key is taken from problem() so that it has the same prefix as the keys it is compared
  // with.
  const isNew = (one: Problem) => one.key !== outOfBounds && !known.has(JSON.stringify(one));
  return problemsOf(after).find(isNew) ?? null;
}

/**
 * Looks at clips wherever they are in the tree. A clip counts as free when it is neither in a list
 * nor in a stack, and one clip can bring up to three problems of its own, after the one about
 * their number.
 */
function clipProblems(doc: GraphicDoc): Problem[] {
  const clips = walkElements(doc).flatMap(({ element, listId, stackId }) =>
    element.type === 'image' && element.animation ? [{ element, isFree: !listId && !stackId }] : [],
  );
  // An animation needs both a clip id and one of these two ways of playing; a missing playback
  // makes it invalid.
  const isClip = ({ animation }: ImageElement) =>
    isClipId(animation?.id) && (animation?.playback === 'once' || animation?.playback === 'loop');
  // A bound picture is no poster, even with an uploaded source beside the binding. Without a
  // source the result is undefined, which counts as no.
  const hasPoster = ({ source, binding }: ImageElement) => !binding && source?.startsWith(assetPrefix);
  return [
    ...(clips.length > docLimits.clips ? [problem('tooManyClips')] : []),
    ...clips.flatMap(({ element, isFree }) => {
      // These sentences don't name the element, so problem() is used instead of problemOf() and
      // the id alone points to it.
      const items = [{ id: element.id }];
      return [
        ...(isClip(element) ? [] : [{ ...problem('clipInvalid'), items }]),
        ...(hasPoster(element) ? [] : [{ ...problem('clipPoster'), items }]),
        ...(isFree ? [] : [{ ...problem('clipRow'), items }]),
      ];
    }),
  ];
}

function headProblems(doc: GraphicDoc): Problem[] {
  const { name, box } = doc;
  const { w, h } = docCanvas(doc);
  // A box as large as the canvas still fits, one without width or height doesn't. NaN fails each
  // of these comparisons and is reported as well.
  const fits = box.w > 0 && box.h > 0 && box.w <= w && box.h <= h;
  // A name of blanks only is no name.
  return [
    ...(name?.trim() ? [] : [problem('nameRequired')]),
    ...(fits ? [] : [problem('boxRangeSize', { w, h })]),
  ];
}

function amountProblems(doc: GraphicDoc): Problem[] {
  const { elements, bindings, assets, storage, document } = capacityOf(doc);
  // Rounded before it is compared, so that less than half a millisecond over the limit passes and
  // the sentence shows whole numbers.
  const introMs = Math.round(introCascadeMs(doc));
  // Exactly at the limit is still allowed: with a max of 10, a use of 10 passes and 11 is
  // reported.
  const isOver = ({ used, max }: typeof elements) => used > max;
  const counted = ({ used, max }: typeof elements) => ({ count: used, max });
  // Sizes go to the texts as { bytes }, not as plain numbers, in the same shape as the max of
  // assetTooLarge below.
  const sized = ({ used, max }: typeof elements) => ({
    used: { bytes: used },
    max: { bytes: max },
  });
  return [
    ...(isOver(elements) ? [problem('tooManyElements', counted(elements))] : []),
    ...(introMs > costLimits.introMs
      ? [problem('introCascadeTooLong', { ms: introMs, max: costLimits.introMs })]
      : []),
    ...(isOver(bindings) ? [problem('tooManyBindings', counted(bindings))] : []),
    ...(isOver(assets) ? [problem('tooManyAssets', counted(assets))] : []),
    ...(isOver(storage) ? [problem('assetsTotalTooLarge', sized(storage))] : []),
    ...(isOver(document) ? [problem('documentTooLarge', sized(document))] : []),
  ];
}

/**
 * Typed by the ways in which a picture can be used, so a new way doesn't compile until it has a
 * text here. Pictures in text and masks share one.
 */
const missing: Readonly<Record<PictureUse['as'], string>> = {
  source: 'assetMissing',
  fill: 'textureMissing',
  textImage: 'visualImageMissing',
  mask: 'visualImageMissing',
  icon: 'weatherImageMissing',
};

function pictureProblems(doc: GraphicDoc): Problem[] {
  const { assets = [] } = doc;
  const there = new Set(assets.map(({ id }) => id));
  const max = { bytes: ASSET_MAX_BYTES };
  // Four base64 characters stand for three bytes, hence 0.75: 4,000,000 characters are about
  // 3,000,000 bytes. The length includes the head of the data URL, so it is a slight overestimate.
  // Such an asset is reported only if bytesOf gives 0 for it as well.
  return [
    ...assets
      .filter(({ dataUrl }) => dataUrl.length * 0.75 > ASSET_MAX_BYTES && bytesOf(dataUrl) === 0)
      .map(({ id }) => problem('assetTooLarge', { name: id, max })),
    ...pictureUses(doc)
      .filter(({ assetId }) => !there.has(assetId))
      .map(({ visit, as }) => problemOf(visit, missing[as])),
  ];
}

/** What costs frames. */
function effectProblems(doc: GraphicDoc): Problem[] {
  // Counts the visits for which has gives something truthy, so a blur of 0 costs nothing.
  const count = (has: (visit: ElementVisit) => unknown) => walkElements(doc).filter(has).length;
  const { backdropBlur, filterBlur, animated } = costLimits;
  // Each row holds what is used, its limit and the text for going over it. The first takes its
  // number from capacityOf, the other two count elements by their style.
  const effects = [
    [capacityOf(doc).animation.used, animated, 'tooManyAnimatedInstances'],
    [count(({ element }) => element.style?.filters?.blur), filterBlur, 'tooManyFilterBlur'],
    [count(({ element }) => element.style?.backdropBlur), backdropBlur, 'tooManyBackdropBlur'],
  ] as const;
  return effects.flatMap(([used, { max }, text]) =>
    used > max ? [problem(text, { count: used, max })] : [],
  );
}

// One press mends what a check has found.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import type { Point } from '#common/document/format/style.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { patched } from '#common/lib/patched.ts';
import { withElements } from '../../doc/elements.ts';
import { mapElementsDeep } from '../../doc/mapElements.ts';
import { contains } from '../../doc/place/freeSpot.ts';
import { movedBy } from '../../doc/place/keptIn.ts';
import { linesOf } from '../../doc/place/textLines.ts';
import { type AnyText, isText, textSizeOf } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { withTextColour } from '../../rules/looks/readable.ts';
import { type ShowWhenChoice, showWhenChoices } from '../../rules/showWhen/choices.ts';
import { applyShowWhenToAll } from '../../rules/showWhen/recognise.ts';
import type { PreflightFix } from '../findings.ts';
import { SMALLEST_TEXT_PX } from '../limits.ts';
import { unusedUploads } from '../rules/content.ts';
import { moveTextsIntoPanels } from './moveIntoPanels.ts';
import { placePanelsBehind } from './panelsBehind.ts';
import { showsNumber } from './showsNumber.ts';
import { withGlow, withShadow } from './textShadow.ts';

/** The very same graphic when there is nothing to mend any more. */
export function applyPreflightFix(doc: GraphicDoc, fix: PreflightFix, texts: TextRuler): GraphicDoc {
  // Edits are built on `changeDeep`, so an element inside a stack or row is reached just like one
  // at the top level.
  const change = (ids: readonly string[], edit: (element: GraphicElement) => GraphicElement) =>
    changeDeep(doc, ids, edit);
  // Ids that turn out to belong to something other than a text pass through unchanged, so the
  // edits below may rely on text fields.
  const changeTexts = (ids: readonly string[], edit: (text: AnyText) => GraphicElement) =>
    change(ids, (element) => (isText(element) ? edit(element) : element));
  switch (fix.kind) {
    case 'popupShowWhen':
      return showAllWhen(doc, popupOf(doc, fix.trigger));
    // An id that isn't among the choices gives undefined, and `showAllWhen` then hands the graphic
    // back.
    case 'closeBattleShowWhen':
      return showAllWhen(
        doc,
        choices.find(({ id }) => id === 'closeAhead'),
      );
    case 'removeUnusedUploads': {
      const unused = unusedUploads(doc);
      // The list is worked out from the graphic at hand and not carried by the fix. An empty one
      // returns early, so no new object is made for nothing.
      if (unused.length === 0) return doc;
      return patched(doc, { assets: doc.assets?.filter(({ id }) => !unused.includes(id)) });
    }
    // A text that shrinks or ends in dots already keeps its setting; a missing `fit` counts the
    // same as `clip`.
    case 'fitNames':
      return changeTexts(fix.ids, (text) =>
        text.type === 'dataText' && (!text.fit || text.fit === 'clip') ? shrinking(text) : text,
      );
    case 'textContrast':
      // A text may have just a token or just a raw colour, so the ids come from both maps. One
      // that is in both is still edited once, because `changeDeep` collects ids in a set.
      return changeTexts([...Object.keys(fix.colours), ...Object.keys(fix.tokens ?? {})], (text) => {
        const token = fix.tokens?.[text.id];
        // A token wins over a raw colour for the same text. It clears `colorRaw` too, which would
        // otherwise stay beside it in the style.
        const colour = token ? { color: token, colorRaw: undefined } : { colorRaw: fix.colours[text.id] };
        return patched(text, { style: patched(text.style ?? {}, { ...colour, colorStyle: undefined }) });
      });
    case 'ruleTextContrast':
      // Each step starts from the graphic that the step before left, so several rules for one
      // element add up. Starting from `doc` each time would keep just the last.
      return fix.fixes.reduce(
        (now, { id, when, colour }) =>
          changeDeep(now, [id], (element) => {
            const states = withTextColour(element.states ?? [], when as VisibilityCondition, { raw: colour });
            return isText(element) && states ? patched(element, { states }) : element;
          }),
        doc,
      );
    case 'shadowText':
      return changeTexts(Object.keys(fix.shadows), (text) =>
        withShadow(text, fix.shadows[text.id] ?? '#000000'),
      );
    case 'glowImage':
      return change(Object.keys(fix.glows), (element) =>
        element.type === 'image' ? withGlow(element, fix.glows[element.id] ?? '#000000') : element,
      );
    case 'panelBehind':
      return placePanelsBehind(doc, fix.backs, fix.radius);
    case 'moveIntoPanel':
      return moveTextsIntoPanels(doc, fix.ids, texts);
    // Both kinds carry an offset, which is rounded here: one of 0.4 by -0.3 becomes zero, and
    // `moveGraphic` returns the same graphic.
    case 'moveInMargin':
    case 'moveClear':
      return moveGraphic(doc, { x: Math.round(fix.dx), y: Math.round(fix.dy) });
    case 'shrinkNames':
      return changeTexts(fix.ids, shrunkToHalf);
    case 'shrinkText':
      return changeTexts(fix.ids, (text) => {
        // Numbers come before the look at `fit`, so that one which ends in dots is turned to
        // shrinking as well. It gets no smallest size.
        if (showsNumber(text)) return patched(text, { fit: 'shrink', minFontPx: undefined });
        if (text.fit && text.fit !== 'clip') return text;
        // Lines are counted on the text as it was before the change, and become its limit. Data
        // texts get no limit here.
        return text.type === 'text'
          ? patched(shrinking(text), { maxLines: linesOf(text, texts) })
          : shrinking(text);
      });
    // The step after `shrinkText`: it touches texts that shrink already, and leaves numbers alone
    // because dots would cut them. The smallest size goes, as it belonged to the shrinking.
    case 'shortenText':
      return changeTexts(fix.ids, (text) =>
        text.fit === 'shrink' && !showsNumber(text)
          ? patched(text, { fit: 'ellipsis', minFontPx: undefined })
          : text,
      );
    case 'slowBlinks':
      return change(fix.ids, (element) => {
        // The first entry is the shortest duration that is left standing: a blink below it is
        // raised to it, and one at or above it stays. A blink without a duration counts as having
        // exactly this one, so it isn't changed.
        const [slowest] = motionLimits.blinkMs;
        const { emphasis } = element;
        const isFast = emphasis?.kind === 'blink' && (emphasis.durationMs ?? slowest) < slowest;
        return isFast ? patched(element, { emphasis: { ...emphasis, durationMs: slowest } }) : element;
      });
  }
}

/** Wherever they stand. */
function changeDeep(
  doc: GraphicDoc,
  ids: readonly string[],
  edit: (element: GraphicElement) => GraphicElement,
): GraphicDoc {
  const wanted = new Set(ids);
  return withElements(
    doc,
    mapElementsDeep(doc.elements, (element) => (wanted.has(element.id) ? edit(element) : element)),
  );
}

/** It stays large enough to be read. */
function shrinking(text: AnyText): GraphicElement {
  // A lower limit at or above the text's own size would leave it nothing to shrink by, so small
  // texts get none.
  const isLarge = textSizeOf(text, text.style ?? {}) > SMALLEST_TEXT_PX;
  return patched(text, { fit: 'shrink', minFontPx: isLarge ? SMALLEST_TEXT_PX : undefined });
}

/**
 * Data texts with a font size of their own may shrink to half of it, but not below
 * `SMALLEST_TEXT_PX`. With 60 px that is 30, as long as the smallest size isn't larger.
 */
function shrunkToHalf(text: AnyText): GraphicElement {
  const size = text.style?.fontSize;
  if (text.type !== 'dataText' || !size) return text;
  const half = Math.max(SMALLEST_TEXT_PX, Math.round(size / 2));
  // A text that may already go that low, or lower, keeps its limit instead of having it raised.
  if (text.fit === 'shrink' && (text.minFontPx ?? 0) <= half) return text;
  // Where `SMALLEST_TEXT_PX` has lifted the half above the text's own size, that size is the
  // limit, so the minimum never exceeds it.
  return patched(text, { fit: 'shrink', minFontPx: Math.min(Math.floor(size), half) });
}

const choices = showWhenChoices('focused');

function popupOf({ triggers = [] }: GraphicDoc, wanted: string): ShowWhenChoice | undefined {
  // Just the wanted trigger is passed on, so a choice in the popup group can't come from another
  // trigger. An unknown id leaves the list empty.
  const trigger = triggers.filter(({ id }) => id === wanted);
  return showWhenChoices('focused', [], trigger).find(({ group }) => group === 'popup');
}

function showAllWhen(doc: GraphicDoc, choice: ShowWhenChoice | undefined): GraphicDoc {
  return choice ? withElements(doc, applyShowWhenToAll(doc.elements, choice.make('focused'))) : doc;
}

/** Its elements move where they have room in the graphic, and otherwise the graphic as a whole. */
function moveGraphic(doc: GraphicDoc, { x, y }: Point): GraphicDoc {
  if (x === 0 && y === 0) return doc;
  // The anchor is split off so that a graphic which ends up without an offset can drop the key
  // altogether.
  const { anchor, ...others } = doc;
  const moved = movedBy(doc.elements, x, y);
  // Elements that are switched off don't count, even if they end up outside the box.
  const fits = moved.every(({ off, frame }) => off || contains({ x: 0, y: 0, ...doc.box }, frame));
  // Once there is an anchor, further moves go to it, even where the elements would have room.
  if (!anchor && fits) return { ...doc, elements: moved };
  // An anchor of 150 by 0 moved by -150 comes to zero, and the graphic is returned without one.
  const next = { x: (anchor?.x ?? 0) + x, y: (anchor?.y ?? 0) + y };
  return next.x === 0 && next.y === 0 ? others : { ...doc, anchor: next };
}

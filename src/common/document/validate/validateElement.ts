// Checks one element of a custom graphic, with all that it holds.
import { isSafeCssValue } from '../../domain/themes/styleRules.ts';
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { defaultCanvas } from '../format/canvas.ts';
import type { RepeaterElement } from '../format/elements.ts';
import { elementTypes, engineElementTypes } from '../format/elementTypes.ts';
import { isElementId } from '../format/ids.ts';
import { docLimits } from '../format/limits.ts';
import { repeaterRowCount } from '../format/rowCounts.ts';
import type { Size } from '../format/style.ts';
import { bindingError, validateBinding, validateCarSelector } from './binding.ts';
import { firstError, isBoolean, isOneOf, isOptional, isRecordOf, isText, isWithin } from './checks.ts';
import { isShare } from './colour.ts';
import { validateVisibility, valueKind } from './condition.ts';
import { type DocContext, passesOnce, rowContext } from './context.ts';
import { validateChart } from './elements/chart.ts';
import { validateFlagSceneTicker } from './elements/flagSceneTicker.ts';
import { validateKeyframes } from './elements/keyframes.ts';
import { validateListSource } from './elements/lists.ts';
import { validateMask } from './elements/mask.ts';
import { validateCameraFrame, validateDriverPhoto } from './elements/media.ts';
import { validateOwnFields } from './elements/ownFields.ts';
import { validateCarRenderSources, validateImage, validateImageTint } from './elements/picture.ts';
import { validatePopoutCard, validateRepeaterPopout } from './elements/popout.ts';
import { validateStack } from './elements/stack.ts';
import { validateElementStates } from './elements/states.ts';
import { validateMaxLines, validateTextAnimator, validateTextVersions } from './elements/text.ts';
import { validateVector } from './elements/vector.ts';
import { hasFallback, validateFallback, validateFormatWords } from './fallback.ts';
import { validateAnim, validateEmphasis } from './motion.ts';
import { validateStyle } from './style.ts';

/** The code of the first fault, or null. Counts what the limits of the document are about. */
export function validateElement(element: unknown, context: DocContext): string | null {
  // A nested element comes back through this same function, called directly for repeater cells and
  // passed as an argument to the checks of stacks, popout cards and flag scene tickers. Whatever
  // is added here therefore holds at each level.
  if (!isRecord(element)) return 'element_invalid';
  // Depth is read from the context and judged before any field of the element, so deep nesting
  // ends here instead of running on through the checks below.
  if (context.depth > docLimits.depth) return 'element_too_deep';
  // Counted before its own checks, and nested elements count like outer ones: a repeater with two
  // cells adds three. The total is compared with its limit only later, in totalsError.
  context.counts.elements++;
  // A step that finds nothing returns null, which lets ?? go on to the next, so the order decides
  // which fault is reported. It also carries preconditions: costError casts the frame to a Size
  // that only identityError has checked, and repeaterError casts row and groupHeader to arrays, so
  // their shape has to be settled before it runs.
  return (
    identityError(element) ??
    costError(element, context) ??
    contentError(element, context) ??
    validateVisibility(element.visible, context) ??
    validateAnim(element.enter) ??
    validateAnim(element.exit) ??
    validateEmphasis(element.emphasis, context) ??
    featureError(element, context) ??
    validateStyle(element.style, context) ??
    validateOwnFields(element, context) ??
    repeaterError(element, context)
  );
}

/** Whole overlays; a map moves as many cars as a tower. */
const overlayTypes: ReadonlySet<unknown> = new Set([...engineElementTypes, 'builtinScene', 'trackMap']);

/**
 * Adds to a total shared by the whole document and compares at once, so the walk stops at the
 * element that passes the limit. With copies at 5, a plain element of cost 1 adds 5. A total equal
 * to the limit still passes.
 */
function costError(element: Fields, { counts, copies }: DocContext): string | null {
  counts.drawnElements += copies * costOf(element);
  return counts.drawnElements > docLimits.drawnElements ? 'too_many_elements' : null;
}

/** What drawing it once costs, in elements. */
function costOf({ type, frame, style, text, prefix, suffix }: Fields): number {
  // A flat price: the text, style and frame of these types don't change it.
  if (overlayTypes.has(type)) return docLimits.overlayElements;
  // These fields have not been checked yet. Anything but text counts as no letters, which keeps
  // NaN out of the total.
  const letters = [text, prefix, suffix].map((part) => (isText(part) ? part.length : 0));
  // Priced by area: a glowing frame as large as the default canvas costs as much as a whole
  // overlay, one of half its width and half its height a quarter of that. A frame of zero width
  // adds nothing.
  const glow = hasGlow(style) ? shareOfPicture(frame as Size) * docLimits.overlayElements : 0;
  // Fractions are kept, so many short texts add up too. A text of exactly lettersOfElement letters
  // makes a plain element cost 2.
  return 1 + glow + letters.reduce((sum, length) => sum + length, 0) / docLimits.lettersOfElement;
}

/**
 * Runs before validateStyle, so each level is tested before it is read. An empty glow record
 * already counts, and a glow together with a drop shadow counts once.
 */
function hasGlow(style: unknown): boolean {
  if (!isRecord(style)) return false;
  return isRecord(style.glow) || (isRecord(style.filters) && isRecord(style.filters.dropShadow));
}

/**
 * Measured against the default canvas even when the document sets its own. The result isn't
 * capped: a frame larger than that canvas gives more than 1.
 */
function shareOfPicture({ w, h }: Size): number {
  return (w * h) / (defaultCanvas.w * defaultCanvas.h);
}

function identityError({ id, type, name, frame }: Fields): string | null {
  if (typeof type !== 'string' || !elementTypes.has(type)) return 'element_type_unknown';
  if (!isElementId(id)) return 'element_id_invalid';
  // The name may be left out, and spaces at its ends don't count towards the limit.
  if (!isOptional(name, (text) => isText(text) && text.trim().length <= docLimits.elementName))
    return 'element_name_invalid';
  return isFrame(frame) ? null : 'element_frame_invalid';
}

/**
 * The position may be negative, so an element can start outside the picture, while width and
 * height may be 0 but not less. These bounds also keep the area that costOf works with finite and
 * never negative.
 */
function isFrame(frame: unknown): boolean {
  if (!isRecord(frame)) return false;
  const far = docLimits.frame;
  return (
    isWithin(frame.x, -far, far) &&
    isWithin(frame.y, -far, far) &&
    isWithin(frame.w, 0, far) &&
    isWithin(frame.h, 0, far)
  );
}

/** What the element shows. */
function contentError(element: Fields, context: DocContext): string | null {
  // Only these types have a binding or a car checked here. The others have just their partStyles
  // looked at, and their remaining fields are left to featureError and validateOwnFields.
  switch (element.type) {
    case 'dataText':
      return dataTextError(element, context);
    case 'progress':
      return progressError(element, context);
    case 'image':
      return validateImage(element, context);
    case 'flag':
      return element.binding === undefined ? null : bindingError(element.binding, context);
    case 'carRender':
    case 'tyre':
    case 'sectors':
      // Whether the element stands in a repeater row is passed along, as the selector is judged
      // with it.
      return validateCarSelector(element.car, context.inRow);
    default:
      return isOptional(element.partStyles, (parts) => passesOnce(context, parts, arePartStyles))
        ? null
        : 'part_styles_invalid';
  }
}

function dataTextError({ binding, fallback, formatWords }: Fields, context: DocContext): string | null {
  // The point that the binding leads to can be used only once the error is known to be null, so
  // this comes before the count and the fallback.
  const bound = validateBinding(binding, context);
  if (bound.error !== null) return bound.error;
  context.counts.bindings++;
  const error = validateFallback(fallback);
  if (error !== null) return error;
  // A point that may have no value needs something to show in its place. The fallback has already
  // been checked for form, so only its presence is asked here.
  if (bound.point.nullable && !hasFallback(fallback)) return 'fallback_required';
  return validateFormatWords(formatWords);
}

function progressError({ binding, range, fallback }: Fields, context: DocContext): string | null {
  const bound = validateBinding(binding, context);
  if (bound.error !== null) return bound.error;
  context.counts.bindings++;
  // A bar needs a number to fill it. Unlike dataTextError, this function doesn't demand a fallback
  // for a nullable point, and it checks a given one as a share, not as words.
  if (valueKind(bound.point.valueType) !== 'number') return 'progress_not_numeric';
  if (!isOptional(range, progressRangeValid)) return 'progress_range_invalid';
  return isOptional(fallback, isShare) ? null : 'fallback_invalid';
}

export function progressRangeValid(range: unknown): boolean {
  if (!isRecordOf(range, ['min', 'max', 'missing'])) return false;
  // Two finite ends can still be too far apart: -1e308 and 1e308 give Infinity, hence the second
  // test of the span. Equal ends give 0 and are refused, as are ends in the wrong order. Number()
  // serves only the subtraction; Number.isFinite doesn't convert, so an end of '5' fails.
  const span = Number(range.max) - Number(range.min);
  return (
    Number.isFinite(range.min) &&
    Number.isFinite(range.max) &&
    span > 0 &&
    Number.isFinite(span) &&
    isOptional(range.missing, (word) => isOneOf(word, ['fallback', 'hide']))
  );
}

/** Styles for the parts of a built-in overlay: they become CSS of the page. */
function arePartStyles(parts: unknown): boolean {
  // Two levels deep: each part has a record of styles, and one value that fails refuses the whole
  // set. An empty record passes.
  return (
    isRecord(parts) &&
    Object.values(parts).every((style) => isRecord(style) && Object.values(style).every(isSafeCssValue))
  );
}

/**
 * The checks run for each element whatever its type. Two of them receive validateElement, so that
 * elements held inside go through the same rules and counts.
 */
function featureError(element: Fields, context: DocContext): string | null {
  // The ternaries turn a yes or no into null or a code, to fit the chain. Locked accepts true
  // alone: an unlocked element leaves the field out, and false is refused.
  return (
    (isOptional(element.off, isBoolean) ? null : 'element_off_invalid') ??
    (isOptional(element.locked, (value) => value === true) ? null : 'element_locked_invalid') ??
    validateElementStates(element, context) ??
    validateKeyframes(element, context) ??
    validateMask(element, context) ??
    validateMaxLines(element) ??
    validateTextAnimator(element) ??
    validateTextVersions(element, context) ??
    validateStack(element, context, validateElement) ??
    validateVector(element, context) ??
    validateDriverPhoto(element, context) ??
    validateChart(element, context) ??
    validateCameraFrame(element, context) ??
    validateCarRenderSources(element) ??
    validateImageTint(element, context) ??
    validateRepeaterPopout(element, context) ??
    validateFlagSceneTicker(element, context, validateElement)
  );
}

function repeaterError(element: Fields, context: DocContext): string | null {
  if (element.type !== 'repeater') return null;
  const { list, row, sortBy, groupBy, groupHeader, rowEnter, rowExit } = element;
  // Made before the first cell is checked, since costError multiplies by the copies it finds in
  // the context. Cells, group headers and the sort binding are judged in this row context, the
  // list and the popout card in the outer one.
  const inRows = rowContext(context, list, repeaterRowCount(element as unknown as RepeaterElement));
  const isGrouped = groupBy !== undefined;
  return (
    validateListSource(list, context, 'repeater_list_invalid') ??
    // The order of such a list is the operator's, across all classes.
    (isGrouped && isRecord(list) && list.type === 'customData' ? 'repeater_custom_list_invalid' : null) ??
    (sortBy === undefined ? null : sortError(sortBy, inRows)) ??
    validateAnim(rowEnter) ??
    validateAnim(rowExit) ??
    firstError(row as readonly unknown[], (cell) => validateElement(cell, inRows)) ??
    (groupHeader !== undefined && !isGrouped ? 'group_header_without_group_by' : null) ??
    firstError((groupHeader ?? []) as readonly unknown[], (cell) => validateElement(cell, inRows)) ??
    validatePopoutCard(element, context, validateElement)
  );
}

/**
 * The direction may be left out. The binding is judged in the row context, because the value to
 * sort by is read for each row.
 */
function sortError(sortBy: unknown, inRows: DocContext): string | null {
  const isValid = isRecord(sortBy) && isOptional(sortBy.direction, (word) => isOneOf(word, ['asc', 'desc']));
  return isValid ? bindingError(sortBy.binding, inRows) : 'repeater_sort_invalid';
}

// What is wrong with one element, where it stands.
import { validateCustomList } from '#common/document/data/customLists.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { RepeaterElement, TickerElement } from '#common/document/format/elements.ts';
import {
  docLimits,
  tickerLimits as lineLimits,
  listLimits,
  motionLimits,
  styleLimits,
} from '#common/document/format/limits.ts';
import { type StyleSpec, texturePrefix, textures } from '#common/document/format/style.ts';
import { isOptional, isWithin } from '#common/document/validate/checks.ts';
import { isShare } from '#common/document/validate/colour.ts';
import { validateItemList } from '#common/document/validate/elements/lists.ts';
import { countRowElements } from '#common/document/validate/elements/stack.ts';
import { hasFallback } from '#common/document/validate/fallback.ts';
import { progressRangeValid } from '#common/document/validate/validateElement.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isNumericValueType } from '#common/domain/data/types.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { type Problem, problem, problemOf } from './problem.ts';
import type { ElementVisit } from './walk.ts';

/**
 * Runs the checks on the element itself first, then appends those on its content, its value and
 * its style, in that order. Nothing stops at the first hit, so one element can yield several
 * problems.
 */
export function elementProblems(visit: ElementVisit, { box }: Pick<GraphicDoc, 'box'>): Problem[] {
  const { element, listId, stackId } = visit;
  const { name = '', emphasis, frame } = element;
  const found: Problem[] = [];
  // The vars are built by the caller even when the test is false, which is why a missing blink
  // time is passed as 0 below: that 0 never reaches a problem.
  const add = (is: boolean, text: string, vars?: Problem['vars']) => {
    if (is) found.push(problemOf(visit, text, vars));
  };
  const [shortest] = motionLimits.blinkMs;
  const blinkMs = emphasis?.kind === 'blink' ? emphasis.durationMs : undefined;
  add(blinkMs !== undefined && blinkMs < shortest, 'blinkTooFast', { ms: blinkMs ?? 0, min: shortest });
  const { length } = name.trim();
  add(length > docLimits.elementName, 'nameTooLong', { count: length, max: docLimits.elementName });
  // Written as a negated "all hold", so that NaN in a frame counts as outside: no comparison with
  // it is true. Touching the edge is allowed: in a box 100 wide, x 80 with w 20 ends at 100 and
  // passes, x 90 with w 20 ends at 110 and doesn't.
  const isOutside =
    !(frame.w > 0 && frame.h > 0 && frame.x >= 0 && frame.y >= 0) ||
    frame.x + frame.w > box.w ||
    frame.y + frame.h > box.h;
  // Frames in a row or a stack aren't measured against the box of the graphic; children of a stack
  // are compared with their stack in contentProblems.
  add(listId === undefined && stackId === undefined && isOutside, 'outOfBounds');
  return [...found, ...contentProblems(visit), ...valueProblems(visit), ...styleProblems(visit)];
}

function contentProblems(visit: ElementVisit): Problem[] {
  const { element } = visit;
  switch (element.type) {
    case 'stack': {
      const { w, h } = element.frame;
      // A child has to start at 0, 0 and may be smaller than its stack, not larger. In a stack of
      // 200 by 100, a child of 150 by 100 at x 10 is reported although it would end at 160.
      const tooBig = element.children.filter(
        ({ frame }) => frame.x !== 0 || frame.y !== 0 || frame.w > w || frame.h > h,
      );
      // One problem per child, reported on the stack. The problem built for the child only serves
      // to get its name, which comes as a plain var or as a label; either way it is handed on as
      // `child`.
      return tooBig.map((child) => {
        const { vars, labels } = problemOf({ element: child }, 'stackChildTooBig');
        const stack = problemOf(visit, 'stackChildTooBig', vars?.name ? { child: vars.name } : {});
        return labels?.name ? { ...stack, labels: { ...stack.labels, child: labels.name } } : stack;
      });
    }
    case 'repeater':
      return [...rowProblems(visit, element), ...repeaterProblems(visit, element)];
    case 'ticker':
      // However many of its numbers are out of range, a ticker gets one problem for all of them.
      return [
        ...rowProblems(visit, element),
        ...(isTicker(element) ? [] : [problemOf(visit, 'tickerInvalid')]),
      ];
    default:
      return [];
  }
}

/**
 * Shared by repeaters and tickers. The validator answers null for a list without fault, and only
 * championship standings are put to it here. A row with exactly the largest number of elements
 * passes.
 */
function rowProblems(visit: ElementVisit, { list, row }: RepeaterElement | TickerElement): Problem[] {
  const [count, max] = [countRowElements(row), listLimits.rowElements];
  const isWrong = list.type === 'championshipStandings' && validateItemList({ ...list }) !== null;
  return [
    ...(isWrong ? [problemOf(visit, 'championshipListInvalid')] : []),
    ...(count > max ? [problemOf(visit, 'tooManyRowChildren', { count, max })] : []),
  ];
}

function repeaterProblems(visit: ElementVisit, repeater: RepeaterElement): Problem[] {
  const { list, groupBy, groupHeader, columns } = repeater;
  // A custom table can't be grouped: with a groupBy it is reported even where the list itself is
  // valid.
  const isWrongTable = list.type === 'customData' && (validateCustomList(list) !== null || !!groupBy);
  const isColumns = isOptional(columns, (value) => isWholeWithin(value, 1, listLimits.columns));
  // An empty groupBy counts as none, so a heading next to it is reported too.
  return [
    ...(isWrongTable ? [problem('customTable')] : []),
    ...(groupHeader && !groupBy ? [problemOf(visit, 'groupHeaderWithoutGroupBy')] : []),
    ...(isColumns ? [] : [problemOf(visit, 'columnsRange', { max: listLimits.columns })]),
  ];
}

/**
 * One failed range is enough for false. Only the number of items is put to the whole-number test.
 */
function isTicker({ itemWidth, gap, speedPxPerSec, maxItems, pageHoldMs }: TickerElement): boolean {
  return (
    isWithin(itemWidth, ...lineLimits.itemWidth) &&
    isOptional(gap, (value) => isWithin(value, ...lineLimits.gap)) &&
    isWithin(speedPxPerSec, ...lineLimits.pxPerSec) &&
    isWholeWithin(maxItems, ...lineLimits.items) &&
    isOptional(pageHoldMs, (value) => isWithin(value, ...lineLimits.pageHoldMs))
  );
}

/**
 * Elements without a binding leave at once, so everything below, the progress tests included, runs
 * only for a bound value.
 */
function valueProblems({ element }: ElementVisit): Problem[] {
  if (!('binding' in element) || !element.binding) return [];
  const { scope, field } = element.binding;
  const point = findDataPoint(scope, field);
  const found: Problem[] = [];
  // These add up. A data point that isn't found skips the numeric test, since its type is unknown,
  // and is reported below as an unknown binding instead.
  if (element.type === 'progress') {
    if (!isOptional(element.range, progressRangeValid)) found.push(progressProblem('invalid'));
    if (point && !isNumericValueType(point.valueType)) found.push(progressProblem('numericRequired'));
    if (!isOptional(element.fallback, isShare)) found.push(progressProblem('fallbackInvalid'));
  }
  // A fallback is demanded only of a text whose value can be null, and only once its data point is
  // known.
  if (!point) found.push(problem('unknownBinding', { field }));
  else if (element.type === 'dataText' && point.nullable && !hasFallback(element.fallback))
    found.push({ ...problem('fallbackRequired'), labels: { field: point.labelKey } });
  // The problems above are made without the visit, so the element they belong to is attached here,
  // to all at once.
  return found.map((one) => ({ ...one, items: [{ id: element.id }] }));
}

/**
 * Carries the full key instead of going through `problem`; valueProblems adds the element.
 */
const progressProblem = (text: string): Problem => ({ key: `control.builder.progress.${text}` });

function styleProblems(visit: ElementVisit): Problem[] {
  const { style } = visit.element;
  if (!style) return [];
  const { boxShadow = [], fill } = style;
  const [fewest, most] = styleLimits.gradientStops;
  // Fills without stops take the lowest allowed number, so that the gradient test below can't hit
  // them.
  const stops = fill?.kind === 'linear' || fill?.kind === 'radial' ? fill.stops.length : fewest;
  const [, rotate] = styleLimits.rotate;
  const [, skew] = styleLimits.skew;
  // Each row is true when something is wrong. All rows are evaluated, and flatMap drops the false
  // ones by giving an empty array for them.
  const tests: readonly (readonly [is: boolean, text: string, vars?: Problem['vars']])[] = [
    [boxShadow.length > styleLimits.shadows, 'tooManyShadows', { max: styleLimits.shadows }],
    [stops < fewest || stops > most, 'gradientStops', { max: most }],
    [isMissingTexture(fill), 'textureMissing'],
    [!isTurnedWithin(style, rotate, skew), 'transformRange', { rotate, skew }],
  ];
  return tests.flatMap(([is, text, vars]) => (is ? [problemOf(visit, text, vars)] : []));
}

/**
 * Only ids that start with the texture prefix are judged; any other image passes here. What
 * follows the prefix has to equal a known name exactly.
 */
function isMissingTexture(fill: StyleSpec['fill']): boolean {
  if (fill?.kind !== 'image' || !fill.assetId.startsWith(texturePrefix)) return false;
  return !textures.some((name) => fill.assetId === `${texturePrefix}${name}`);
}

/**
 * Both directions count alike and the limits are included: with a skew limit of 30, -30 passes and
 * -31 doesn't. A missing angle is 0.
 */
function isTurnedWithin({ rotate = 0, skewX = 0, skewY = 0 }: StyleSpec, most: number, skew: number) {
  return Math.abs(rotate) <= most && Math.abs(skewX) <= skew && Math.abs(skewY) <= skew;
}

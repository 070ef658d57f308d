/*
 * Checks vector elements: the view box, then each path with its data, fill and stroke. Results are
 * null or an error code, and the first path that fails decides the answer. The length of the path
 * data is added to a total on the context, so the limit holds for all paths checked with the same
 * counts, not for each path alone. Colours of fills and strokes go to the shared colour check.
 */
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { fillRules, lineCaps, lineJoins } from '../../format/elements.ts';
import { isPathData } from '../../format/isPathData.ts';
import { vectorLimits as limits, styleLimits } from '../../format/limits.ts';
import { firstError, isListOf, isOneOf, isOptional, isRecordOf, isText, isWithin } from '../checks.ts';
import { isGradient, isShare, isStop, styleColorError } from '../colour.ts';
import { type DocContext, passesOnce } from '../context.ts';

export function validateVector(element: Fields, context: DocContext): string | null {
  const { type, viewBox, preserveAspect, paths } = element;
  if (type !== 'vector') return null;
  // Number.MIN_VALUE is the smallest number above 0, so a side of 0 is refused while any positive
  // side up to the limit passes.
  const isValid =
    isRecordOf(viewBox, ['w', 'h']) &&
    [viewBox.w, viewBox.h].every((side) => isWithin(side, Number.MIN_VALUE, limits.viewBox)) &&
    isOptional(preserveAspect, (word) => isOneOf(word, ['contain', 'stretch'])) &&
    isListOf(paths, 1, limits.paths);
  return isValid ? firstError(paths, (path) => pathError(path, context)) : 'vector_invalid';
}

function pathError(path: unknown, context: DocContext): string | null {
  if (!isRecordOf(path, ['d', 'fill', 'stroke', 'fillRule', 'opacity'])) return 'vector_invalid';
  const { d, fill, stroke, fillRule, opacity } = path;
  if (!isText(d)) return 'vector_path_invalid';
  // Added before the comparison and never taken back: paths of 600 and 500 characters bring the
  // total to 1,100, and it is the second that fails if the limit lies between.
  context.counts.vectorData += d.length;
  // Before it is read: that takes long.
  if (context.counts.vectorData > limits.data) return 'vector_data_too_large';
  if (!passesOnce(context, d, isPathData)) return 'vector_path_invalid';
  // The fill is checked first, and the stroke only if the fill gave null; a path may lack both.
  const error =
    (fill === undefined ? null : validateVectorFill(fill, context)) ??
    (stroke === undefined ? null : strokeError(stroke, context));
  if (error !== null) return error;
  const isValid = isOptional(fillRule, (rule) => isOneOf(rule, fillRules)) && isOptional(opacity, isShare);
  return isValid ? null : 'vector_invalid';
}

function validateVectorFill(fill: unknown, context: DocContext): string | null {
  if (!isRecord(fill)) return 'vector_fill_invalid';
  // A fill of kind none may hold nothing else, so a leftover colour makes it invalid.
  if (fill.kind === 'none') return isRecordOf(fill, ['kind']) ? null : 'vector_fill_invalid';
  if (fill.kind === 'solid')
    return isRecord(fill.color) ? styleColorError(fill.color, context) : 'vector_fill_invalid';
  const { angle, stops } = fill;
  // Whatever is neither none nor solid has to be a gradient. The angle may be absent but not NaN
  // or infinite, and the number of stops is bounded on both sides.
  if (
    !isGradient(fill) ||
    !isOptional(angle, Number.isFinite) ||
    !isListOf(stops, ...styleLimits.gradientStops)
  )
    return 'vector_fill_invalid';
  // A stop needs a record as its colour, so a bare colour string is refused before the colour
  // check sees it.
  return firstError(stops, (stop) =>
    isStop(stop) && isRecord(stop.color) ? styleColorError(stop.color, context) : 'vector_fill_invalid',
  );
}

function strokeError(stroke: unknown, context: DocContext): string | null {
  // Only width and color are required. A malformed stroke gives vector_invalid, while a bad colour
  // in a sound one gives the colour check's own code.
  const isValid =
    isRecordOf(stroke, ['color', 'width', 'join', 'cap', 'dash']) &&
    isWithin(stroke.width, ...limits.strokeWidth) &&
    isOptional(stroke.join, (join) => isOneOf(join, lineJoins)) &&
    isOptional(stroke.cap, (cap) => isOneOf(cap, lineCaps)) &&
    isOptional(stroke.dash, isDash) &&
    isRecord(stroke.color);
  return isValid ? styleColorError(stroke.color, context) : 'vector_invalid';
}

function isDash(dash: unknown): boolean {
  // At least one length must differ from 0: [0, 0] fails, while [4, 0] passes if both lie within
  // the limits.
  return (
    isListOf(dash, 1, limits.dashes) &&
    dash.every((length) => isWithin(length, ...limits.dash)) &&
    dash.some((length) => length !== 0)
  );
}

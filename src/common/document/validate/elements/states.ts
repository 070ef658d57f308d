// The looks that an element takes on while a condition holds.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isGroupId, isPartId } from '../../format/ids.ts';
import { stateLimits } from '../../format/limits.ts';
import { firstError, isBoolean, isOptional, isRecordOf, isWithin } from '../checks.ts';
import { validateVisibility } from '../condition.ts';
import type { DocContext } from '../context.ts';
import { isEasing } from '../motion.ts';
import { validateStyle } from '../style.ts';
import { gradientFields } from '../styleExtras.ts';

const stateKeys = ['id', 'when', 'style', 'hide', 'variant', 'transitionMs', 'transitionEasing'];

/**
 * Returns the first error among the states, in list order. The count is checked before any state
 * is looked at, so an overlong list costs nothing more.
 */
export function validateElementStates({ states }: Fields, context: DocContext): string | null {
  if (states === undefined) return null;
  if (!Array.isArray(states)) return 'states_invalid';
  if (states.length > stateLimits.states) return 'states_too_many';
  // Shared by the callbacks below, so an id is compared with those of the earlier states. States
  // without an id never clash.
  const ids = new Set<string>();
  return firstError(states, (state) => {
    if (!isRecordOf(state, stateKeys)) return 'states_invalid';
    const { id, when, style } = state;
    if (id !== undefined) {
      if (!isPartId(id) || ids.has(id)) return 'states_invalid';
      ids.add(id);
    }
    if (!isRecord(when)) return 'states_invalid';
    // An empty list gets its own error code, which is why it is tested before the general
    // condition check.
    if (Array.isArray(when.all) && when.all.length === 0) return 'state_when_empty';
    // Each step runs only if the one before gave null, so a bad condition is reported ahead of a
    // bad style, and that ahead of the remaining fields.
    return validateVisibility(when, context) ?? stateStyleError(style, context) ?? restError(state);
  });
}

/**
 * A bad easing has its own code and is reported only once the other fields are right.
 */
function restError({ hide, variant, transitionMs, transitionEasing }: Fields): string | null {
  const isValid =
    isOptional(hide, isBoolean) &&
    isOptional(variant, isVariant) &&
    isOptional(transitionMs, (ms) => isWithin(ms, ...stateLimits.transitionMs));
  if (!isValid) return 'states_invalid';
  return isOptional(transitionEasing, isEasing) ? null : 'easing_invalid';
}

function isVariant(variant: unknown): boolean {
  return (
    isRecordOf(variant, ['groupId', 'variantId']) && isGroupId(variant.groupId) && isPartId(variant.variantId)
  );
}

function stateStyleError(style: unknown, context: DocContext): string | null {
  if (style === undefined) return null;
  if (!isRecord(style)) return 'style_invalid';
  // The ban on heavy effects comes first, so such a style gets the state's own error even if it
  // would be valid on the element itself.
  return isTooHeavy(style) ? 'state_style_prop_unsupported' : validateStyle(style, context);
}

/** Effects that can't come and go within a frame. */
function isTooHeavy(style: Fields): boolean {
  // Mere presence rules out the four named keys, but a fill only counts when its kind is image, a
  // gradient only when it has animate, and a blur only above 0: blur 0 passes.
  const { fill, filters } = style;
  return (
    ['backdropBlur', 'materialId', 'sheen', 'textImage'].some((key) => style[key] !== undefined) ||
    (isRecord(fill) && fill.kind === 'image') ||
    gradientFields.some((key) => isRecord(style[key]) && style[key].animate !== undefined) ||
    (isRecord(filters) && Number(filters.blur) > 0)
  );
}

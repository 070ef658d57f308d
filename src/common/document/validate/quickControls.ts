// The settings that the operator changes without opening the design. Whatever they offer must leave the graphic valid:
// it may be picked on air.
import { type Fields, isRecord } from '../../lib/isRecord.ts';
import { isWholeWithin } from '../../lib/isWholeWithin.ts';
import { controlColourProps, patchableFields } from '../format/document.ts';
import type { GraphicElement } from '../format/elements.ts';
import { forEachElement } from '../format/forEachElement.ts';
import { isPartId } from '../format/ids.ts';
import { controlLimits as limits } from '../format/limits.ts';
import { motionPresets } from '../format/motion.ts';
import { validateBinding } from './binding.ts';
import {
  areDistinct,
  firstError,
  isFilledText,
  isListOf,
  isOneOf,
  isOptional,
  isRecordOf,
  isText,
} from './checks.ts';
import { type ValueKind, valueKind } from './condition.ts';
import { type DocContext, docContext } from './context.ts';
import { type Patches, patchElement } from './patchElement.ts';
import { validateElement } from './validateElement.ts';

const INVALID = 'quick_controls_invalid';
const OPTION_INVALID = 'quick_control_option_invalid';
const FIELD_TYPE = 'quick_control_field_type';

/**
 * The keys that a control of each kind has besides id, label, kind and live; validateQuickControls
 * hands both lists to isRecordOf. A kind without an entry here is refused as
 * quick_control_kind_invalid.
 */
const keysOfKind: Readonly<Record<string, readonly string[]>> = {
  color: ['targets'],
  toggle: ['targets'],
  choice: ['options', 'value'],
  text: ['targets', 'maxLength'],
  dataField: ['targets', 'fields'],
  image: ['targets'],
  motion: ['targets', 'presets'],
};

/** An element that a control may change, and where it stands. */
interface Target {
  readonly element: Fields;
  /** Index of the top-level element that holds it. */
  readonly root: number;
  /**
   * What validateBinding has to know of the element's surroundings, so that a new binding is
   * judged where the element stands and not as if it stood at the top.
   */
  readonly place: Pick<DocContext, 'inRow' | 'list' | 'triggers'>;
}

interface Graphic {
  /** By element id; several elements may have one. */
  readonly targets: ReadonlyMap<unknown, readonly Target[]>;
  /** Whether the top-level elements stay valid with the patches. */
  allows(roots: readonly number[], patches: Patches): boolean;
}

/** For a document whose elements are valid. `context`: with its triggers. */
export function validateQuickControls(
  document: Fields & { readonly elements: readonly Fields[] },
  context: DocContext,
): string | null {
  const { controls } = document;
  if (controls === undefined) return null;
  if (!isListOf(controls, 0, limits.controls)) return INVALID;
  // An empty list is as good as none, and returning here spares the walk through the elements.
  if (controls.length === 0) return null;
  const graphic = graphicOf(document, context);
  const ids = new Set<unknown>();
  return firstError(controls, (control) => {
    if (!isRecord(control)) return INVALID;
    const { id, label, kind, live } = control;
    // The ids seen so far are shared by the whole list, so a second control with the id "a" fails
    // here.
    if (!isPartId(id) || ids.has(id) || !isFilledText(label, limits.label)) return INVALID;
    ids.add(id);
    // Object.hasOwn keeps a kind such as "constructor" from finding what the record inherits,
    // which would then be spread below as if it were a list of keys.
    const own = typeof kind === 'string' && Object.hasOwn(keysOfKind, kind) ? keysOfKind[kind] : undefined;
    if (!own) return 'quick_control_kind_invalid';
    if (!isRecordOf(control, ['id', 'label', 'kind', 'live', ...own])) return INVALID;
    // Absent or false: an explicit true is refused.
    if (!isOptional(live, (value) => value === false)) return INVALID;
    return kind === 'choice'
      ? validateChoiceControl(control, graphic)
      : validateControlTargets(control, graphic);
  });
}

/**
 * Walks the elements once, so that the controls share one index by id. The document stays in reach
 * of allows, which patches its elements for a trial without writing to them.
 */
function graphicOf(
  document: Fields & { readonly elements: readonly Fields[] },
  { triggers, known }: DocContext,
): Graphic {
  const targets = new Map<unknown, Target[]>();
  for (const [root, top] of document.elements.entries()) {
    // One walk for each top-level element, so that the index of the holder is known for whatever
    // lies inside it.
    forEachElement([top as unknown as GraphicElement], (element, { inRepeater, list }) => {
      const target = {
        element: element as unknown as Fields,
        root,
        place: { inRow: inRepeater, list, triggers },
      };
      // Elements with the same id are gathered and not overwritten; otherwise findTarget could not
      // tell that an id is ambiguous.
      targets.set(element.id, [...(targets.get(element.id) ?? []), target]);
    });
  }
  return {
    targets,
    // Only the given top-level elements are validated again, each of them once: roots 2, 0 and 2
    // leave 2 and 0 in the set.
    allows: (roots, patches) =>
      [...new Set(roots)].every((root) => {
        // The whole map goes to each root; patchElement passes over the ids that the root doesn't
        // hold.
        const patched = patchElement(document.elements[root] ?? {}, patches);
        // A context made anew for each root keeps the bindings and blurs counted in a trial out of
        // the totals of the document's own context. Of that one, the triggers and known are
        // carried over.
        return validateElement(patched, { ...docContext(document, triggers), known }) === null;
      }),
  };
}

/** The one element with the id, or a code. */
function findTarget(id: unknown, { targets }: Graphic): Target | string {
  if (typeof id !== 'string') return INVALID;
  // Two are enough to know that the id is ambiguous. For an id that no element has the list is
  // empty and target is undefined.
  const [target, second] = targets.get(id) ?? [];
  if (!target) return 'quick_control_target_missing';
  return second ? 'quick_control_target_ambiguous' : target;
}

/** A control that changes the same thing about each of its targets. */
function validateControlTargets(control: Fields, graphic: Graphic): string | null {
  const { kind, targets, maxLength, presets } = control;
  if (!isListOf(targets, 1, limits.targets)) return INVALID;
  const found: Target[] = [];
  const error = firstError(targets, (entry) => {
    // Only a colour control says which prop it changes. For the other kinds fitsKind doesn't read
    // entry.prop.
    if (!isRecordOf(entry, kind === 'color' ? ['elementId', 'prop'] : ['elementId'])) return INVALID;
    const target = findTarget(entry.elementId, graphic);
    if (typeof target === 'string') return target;
    // fieldsError needs the targets that were found, so it runs after the loop and only if the
    // loop gave no error.
    found.push(target);
    return fitsKind(kind, target.element, entry.prop) ? null : 'quick_control_target_type';
  });
  if (error !== null) return error;
  if (kind === 'text')
    return isOptional(maxLength, (max) => isWholeWithin(max, 1, limits.text)) ? null : INVALID;
  if (kind === 'motion') return arePresets(presets) ? null : OPTION_INVALID;
  return kind === 'dataField' ? fieldsError(control.fields, found, graphic) : null;
}

function fitsKind(kind: unknown, { type, animation }: Fields, prop: unknown): boolean {
  if (kind === 'color') return isOneOf(prop, controlColourProps);
  if (kind === 'text') return type === 'text';
  if (kind === 'dataField') return type === 'dataText';
  // For toggle and motion the first half is true, so any element fits. For image it is false and
  // the second half decides: an image element without an animation.
  return kind !== 'image' || (type === 'image' && animation === undefined);
}

function arePresets(presets: unknown): boolean {
  // The ids must be known and distinct, so a list longer than that of the presets could not be
  // valid anyway.
  return (
    isListOf(presets, 1, motionPresets.length) &&
    presets.every((id) => motionPresets.some((preset) => preset.id === id)) &&
    areDistinct(presets)
  );
}

/** The values that the operator may choose from must be of the kind that the elements show now. */
function fieldsError(fields: unknown, targets: readonly Target[], graphic: Graphic): string | null {
  if (!isListOf(fields, 2, limits.fields)) return INVALID;
  // Null means that the binding isn't valid at the place of the target.
  const kindAt = (binding: unknown, { place }: Target): ValueKind | null => {
    const bound = validateBinding(binding, place);
    return bound.error === null ? valueKind(bound.point.valueType) : null;
  };
  const roots = targets.map(({ root }) => root);
  const isValid = fields.every((binding) => {
    // A field has to fit each target, since the trial below sets the same binding on all of them.
    const fits = targets.every((target) => {
      const kind = kindAt(binding, target);
      // Without the test for null, two invalid bindings would pass as being of the same kind.
      return kind !== null && kind === kindAt(target.element.binding, target);
    });
    // Tried with all targets changed at once: for the targets a and b the map gives both ids the
    // one change { binding }, and the elements that hold them are validated with it.
    return fits && graphic.allows(roots, new Map(targets.map(({ element }) => [element.id, [{ binding }]])));
  });
  return isValid ? null : FIELD_TYPE;
}

/** A control that offers prepared changes. */
function validateChoiceControl({ options, value }: Fields, graphic: Graphic): string | null {
  if (!isListOf(options, 2, limits.options)) return OPTION_INVALID;
  const ids = new Set<unknown>();
  const error = firstError(options, (option) => {
    // The chain stops at the first failure, so option.patches is known to be a list only if
    // isValid is true. The cast below relies on that.
    const isValid =
      isRecordOf(option, ['id', 'label', 'patches']) &&
      isPartId(option.id) &&
      !ids.has(option.id) &&
      isFilledText(option.label, limits.label) &&
      isListOf(option.patches, 1, limits.targets);
    if (!isValid) return OPTION_INVALID;
    ids.add(option.id);
    return patchesError(option.patches as readonly unknown[], graphic);
  });
  // Read after the loop because value may name the last option as well: ids has to be complete by
  // then.
  return error ?? (isOptional(value, (id) => ids.has(id)) ? null : OPTION_INVALID);
}

function patchesError(entries: readonly unknown[], graphic: Graphic): string | null {
  const patches = new Map<unknown, readonly Fields[]>();
  const roots: number[] = [];
  const error = firstError(entries, (entry) => {
    if (!isRecordOf(entry, ['elementId', 'set']) || !isRecordOf(entry.set, patchableFields))
      return OPTION_INVALID;
    const { elementId, set } = entry;
    // patchElement merges a style only if it is a record. Anything else, such as null, would
    // replace the element's style as a whole.
    if (!isOptional(set.style, isRecord)) return OPTION_INVALID;
    const target = findTarget(elementId, graphic);
    if (typeof target === 'string') return target;
    if (!fitsType(set as Fields, target.element.type)) return OPTION_INVALID;
    roots.push(target.root);
    // Entries for the same element add up in their order. { text: 'A' } and then { text: 'B' }
    // make a list of two, and patchElement applies both, which leaves 'B'.
    patches.set(elementId, [...(patches.get(elementId) ?? []), set as Fields]);
    return null;
  });
  // The entries are judged together, after the last one, because it is their joint result that has
  // to be valid.
  return error ?? (graphic.allows(roots, patches) ? null : OPTION_INVALID);
}

/**
 * Ties three fields to the one element type that may have each. What format holds and the range of
 * rowCount aren't looked at here; the patched element is validated afterwards.
 */
function fitsType({ text, format, rowCount }: Fields, type: unknown): boolean {
  return (
    isOptional(text, (value) => type === 'text' && isText(value)) &&
    isOptional(format, () => type === 'dataText') &&
    isOptional(rowCount, (value) => type === 'repeater' && Number.isFinite(value))
  );
}

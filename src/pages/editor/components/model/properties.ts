// Settings of a component: each sets one thing about its layers.
import type {
  ComponentLink,
  ComponentPropertyKind,
  ComponentSpec,
} from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import { colourOf, fillOf } from '#common/document/format/paints.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { componentPropValueValid } from '#common/document/groups/componentProps.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { colourPropOf } from '../../doc/quickSettings.ts';
import { colourPatch, fillPatch } from '../../style/colourValue.ts';
import { saying } from './options.ts';

/**
 * One value of the link's `props` record. `NonNullable` is needed because a link may have no
 * `props` at all, and such a type can't be indexed.
 */
export type PropertyValue = NonNullable<ComponentLink['props']>[string];

/**
 * A type that is missing here offers 'toggle' alone. The order within a row counts too: the form
 * for a new property falls back to the first kind when the wanted one isn't offered, so 'text'
 * wanted on a progress layer becomes 'dataField'.
 */
const kindsByType: Readonly<Partial<Record<ElementType, readonly ComponentPropertyKind[]>>> = {
  text: ['text', 'color', 'toggle'],
  dataText: ['dataField', 'color', 'toggle'],
  image: ['image', 'dataField', 'toggle'],
  progress: ['dataField', 'color', 'toggle'],
  flag: ['dataField', 'toggle'],
  panel: ['color', 'toggle'],
  icon: ['color', 'toggle'],
};

/** What a property can set about such a layer. */
export const propertyKindsOf = (type: ElementType): readonly ComponentPropertyKind[] =>
  kindsByType[type] ?? ['toggle'];

/** The layer with the values of all properties that go by its slot. */
export function withProperties(
  element: GraphicElement,
  slotId: string,
  spec: ComponentSpec | undefined,
  values: ComponentLink['props'] = {},
): GraphicElement {
  // Properties apply in the order of the spec, each to the result of the one before, so the later
  // one wins where two set the same field. Without a spec the layer comes back as it went in.
  return (spec?.properties ?? [])
    .filter(({ targets }) => targets.some((target) => target.slotId === slotId))
    .reduce((next, { id, kind }) => {
      // Only a missing value is skipped. A toggle set to false is a value and must get through.
      const value = values[id];
      return value === undefined ? next : applyProperty(next, kind, value);
    }, element);
}

/** The very same layer when the value isn't for it. */
export function applyProperty(
  element: GraphicElement,
  kind: ComponentPropertyKind,
  value: PropertyValue,
): GraphicElement {
  // The casts below rely on this check of both the kind and the value. A 'color' for an image
  // layer, for example, ends here.
  if (!propertyKindsOf(element.type).includes(kind) || !componentPropValueValid(kind, value)) return element;
  switch (kind) {
    case 'text':
      return patched(element, saying(value as string));
    case 'toggle':
      // The value says "shown" but the layer stores "hidden", hence the reversal: false gives
      // `off: true`.
      return patched(element, { off: value ? undefined : true });
    case 'image':
      // A fixed picture and a bound one exclude each other, so setting either clears the other
      // along with the animation.
      return patched(element, { source: value, binding: undefined, animation: undefined });
    case 'dataField':
      return patched(element, {
        binding: value,
        ...(element.type === 'image' && { source: undefined, animation: undefined }),
      });
    case 'color':
      // The colour is patched into the present style, so that its other settings survive.
      return patched(element, {
        style: patched(element.style ?? {}, painted(element, value as ColourValue)),
      });
  }
}

function painted(element: GraphicElement, color: ColourValue): Patch<NonNullable<GraphicElement['style']>> {
  // `propertyNow` makes the same choice between fill and text. Change both together, or the panel
  // would show another colour than the one it sets.
  return colourPropOf(element) === 'fill' ? fillPatch({ kind: 'solid', color }) : colourPatch('text', color);
}

/** What the layer shows now. */
export function propertyNow(element: GraphicElement, kind: ComponentPropertyKind): PropertyValue | undefined {
  switch (kind) {
    case 'text':
      return element.type === 'text' ? element.text : undefined;
    case 'toggle':
      return element.off !== true;
    case 'image':
      return element.type === 'image' ? element.source : undefined;
    case 'dataField':
      return 'binding' in element ? element.binding : undefined;
    case 'color': {
      const { style = {} } = element;
      if (colourPropOf(element) !== 'fill') return colourOf(style, 'text');
      const fill = fillOf(style);
      // A fill that isn't solid has no single colour to show.
      return fill?.kind === 'solid' ? fill.color : undefined;
    }
  }
}

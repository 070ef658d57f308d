/*
 * Turns the layers of a graphic into the targets of a colour setting, one for each property
 * painted with the given token.
 */
import { controlColourProps, type QuickControl } from '#common/document/format/document.ts';
import { singleColour } from '#common/document/format/paints.ts';
import { isText, type Layer } from './layers.ts';

type Targets = Extract<QuickControl, { kind: 'color' }>['targets'];

/** Everything that is painted with a colour of the look, and where. */
export function colourTargets(layers: readonly Layer[], token: 'accent' | 'accent2' | 'panel'): Targets {
  return layers.flatMap(({ element }) => {
    // Only the element's own `off` is looked at. What a switched-off stack holds comes as layers
    // of its own.
    const { style = {}, off } = element;
    if (off) return [];
    const props = controlColourProps.filter(
      (prop) => prop !== 'colorStyle' || isText(element) || element.type === 'icon',
    );
    return props.flatMap((prop) => {
      const colour = singleColour(style, prop);
      return colour && 'token' in colour && colour.token === token ? { elementId: element.id, prop } : [];
    });
  });
}

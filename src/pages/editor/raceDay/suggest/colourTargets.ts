import { controlColourProps, type QuickControl } from '#common/document/format/document.ts';
import type { ColourValue, StyleSpec } from '#common/document/format/style.ts';
import { isText, type Layer } from './layers.ts';

type Targets = Extract<QuickControl, { kind: 'color' }>['targets'];

/** Everything that is painted with a colour of the look, and where. */
export function colourTargets(layers: readonly Layer[], token: 'accent' | 'accent2' | 'panel'): Targets {
  return layers.flatMap(({ element }) => {
    const { style = {}, off } = element;
    if (off) return [];
    const props = controlColourProps.filter(
      (prop) => prop !== 'colorStyle' || isText(element) || element.type === 'icon',
    );
    return props.flatMap((prop) => (tokenOf(style, prop) === token ? { elementId: element.id, prop } : []));
  });
}

function tokenOf(style: StyleSpec, prop: (typeof controlColourProps)[number]): string | undefined {
  const ofValue = (value: ColourValue | undefined) => (value && 'token' in value ? value.token : undefined);
  switch (prop) {
    case 'fill':
      return style.fill
        ? style.fill.kind === 'solid'
          ? ofValue(style.fill.color)
          : undefined
        : style.background;
    case 'colorStyle':
      return style.colorStyle ? ofValue(style.colorStyle) : style.color;
    case 'borderColorStyle':
      return style.borderColorStyle ? ofValue(style.borderColorStyle) : style.borderColor;
  }
}

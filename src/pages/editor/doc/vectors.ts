// Drawings that came in as shapes: their colours, and their single shapes.
import type { GraphicElement, VectorElement, VectorPath } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { canonicalJson } from '#common/lib/canonicalJson.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from './edit.ts';
import { elementsIn, withElements } from './elements.ts';
import { newId } from './newId.ts';

/** Each once: the one that is used most comes first. */
export function vectorColours({ paths }: VectorElement): readonly ColourValue[] {
  const counts = new Map<string, { readonly colour: ColourValue; count: number }>();
  for (const path of paths) {
    changeColours(path, (colour) => {
      const known = counts.get(canonicalJson(colour));
      if (known) known.count += 1;
      else counts.set(canonicalJson(colour), { colour, count: 1 });
      return colour;
    });
  }
  return [...counts.values()].sort((a, b) => b.count - a.count).map(({ colour }) => colour);
}

/** One of its colours becomes another, wherever the drawing uses it. */
export function recolourVector<E extends GraphicElement>(element: E, from: ColourValue, to: ColourValue): E {
  if (element.type !== 'vector') return element;
  const old = canonicalJson(from);
  const recolour = (colour: ColourValue) => (canonicalJson(colour) === old ? to : colour);
  return patched(element, { paths: element.paths.map((path) => changeColours(path, recolour)) });
}

function changeColours(path: VectorPath, change: (colour: ColourValue) => ColourValue): VectorPath {
  const { fill, stroke } = path;
  return {
    ...path,
    ...(fill?.kind === 'solid' && { fill: { ...fill, color: change(fill.color) } }),
    ...(fill &&
      'stops' in fill && {
        fill: { ...fill, stops: fill.stops.map((stop) => ({ ...stop, color: change(stop.color) })) },
      }),
    ...(stroke && { stroke: { ...stroke, color: change(stroke.color) } }),
  };
}

/** Each shape of the selected drawing becomes a layer of its own, where it was. `nameOf`: counts from 1. */
export const separateVector =
  (nameOf: (number: number) => string): Edit =>
  (doc, { ids, listId }) => {
    const siblings = elementsIn(doc, listId);
    const place = siblings.findIndex(({ id }) => id === ids.at(-1));
    const whole = siblings[place];
    if (whole?.type !== 'vector' || whole.paths.length < 2 || whole.locked) return doc;
    const shapes = whole.paths.map((path, index) => ({
      ...whole,
      id: newId('vector'),
      name: nameOf(index + 1),
      paths: [path],
    }));
    return {
      doc: withElements(doc, siblings.toSpliced(place, 1, ...shapes), listId),
      selection: { ids: shapes.map(({ id }) => id), ...(listId !== undefined && { listId }) },
    };
  };

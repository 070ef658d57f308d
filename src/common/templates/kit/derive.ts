// Designs that are told by how they differ from another one.
import type { GraphicElement } from '../../document/format/elements.ts';
import type { StyleSpec } from '../../document/format/style.ts';
import { type Box, frame } from './elements.ts';
import { type Look, restyle } from './look.ts';

export interface Change {
  /** Another name; like all names here without the prefix. */
  readonly as?: string;
  readonly box?: Box;
  /** Goes over the style that is there. */
  readonly look?: Look;
  /** Fields of the style that fall away. */
  readonly without?: readonly (keyof StyleSpec)[];
  /** Any others, by the names of the document; undefined takes one away. */
  readonly fields?: Readonly<Record<string, unknown>>;
}

/**
 * The same elements under another prefix, changed. `changes` go by an element's id without the prefix, also for those
 * in rows and stacks; null leaves the element out. A change that meets no element is an error.
 */
export function derive(
  elements: readonly GraphicElement[],
  [from, to]: readonly [from: string, to: string],
  changes: Readonly<Record<string, Change | null>>,
): GraphicElement[] {
  const unmet = new Set(Object.keys(changes));
  const deriveAll = (list: readonly GraphicElement[]): GraphicElement[] => list.flatMap(deriveOne);
  const deriveOne = (element: GraphicElement): GraphicElement[] => {
    if (!element.id.startsWith(from)) throw new Error(`"${element.id}" doesn't begin with "${from}"`);
    const name = element.id.slice(from.length);
    unmet.delete(name);
    const change = changes[name];
    if (change === null) return [];
    const { as = name, box, look, without = [], fields } = change ?? {};
    const style = look ? restyle(element.style, look) : element.style;
    const derived = {
      ...element,
      ...(element.type === 'repeater' && { row: deriveAll(element.row) }),
      ...(element.type === 'ticker' && { row: deriveAll(element.row) }),
      ...(element.type === 'stack' && { children: deriveAll(element.children) }),
      ...(box && { frame: frame(box) }),
      ...(style && { style: withoutFields(style, without) }),
      ...fields,
      id: to + as,
    } as GraphicElement;
    return [derived];
  };
  const derived = deriveAll(elements);
  if (unmet.size > 0) throw new Error(`Changes to "${from}" meet no element: ${[...unmet].join(', ')}`);
  return derived;
}

function withoutFields(style: StyleSpec, fields: readonly (keyof StyleSpec)[]): StyleSpec {
  if (fields.length === 0) return style;
  return Object.fromEntries(
    Object.entries(style).filter(([field]) => !fields.includes(field as keyof StyleSpec)),
  );
}

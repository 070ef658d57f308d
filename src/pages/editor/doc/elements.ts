// What is selected in a graphic, and changes of it.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { type Patch, patched } from '#common/lib/patched.ts';

export interface Selection {
  /** In the order in which they were chosen. The last is the active one. */
  readonly ids: readonly string[];
  /** The list in whose row they stand; none: in the graphic itself. */
  readonly listId?: string;
}

/** Names one element, wherever it stands. */
export interface ElementRef {
  readonly id: string;
  readonly listId?: string;
}

/** Fields of any one type of element. */
export type ElementPatch = GraphicElement extends infer E
  ? E extends GraphicElement
    ? Patch<E>
    : never
  : never;

type Elements = readonly GraphicElement[];

/** The elements of the graphic, or those of a list's row, without what stacks hold. */
export function elementsIn(doc: GraphicDoc, listId?: string): Elements {
  if (listId === undefined) return doc.elements;
  const list = doc.elements.find(({ id }) => id === listId);
  return (list && 'row' in list && list.row) || [];
}

/** The very same graphic when the elements are. */
export function withElements(doc: GraphicDoc, elements: Elements, listId?: string): GraphicDoc {
  if (elements === elementsIn(doc, listId)) return doc;
  if (listId === undefined) return { ...doc, elements };
  const isList = (element: GraphicElement) => element.id === listId && 'row' in element;
  if (!doc.elements.some(isList)) return doc;
  return {
    ...doc,
    elements: doc.elements.map((list) =>
      isList(list) ? ({ ...list, row: elements } as GraphicElement) : list,
    ),
  };
}

/** Finds them in stacks too, and in headings and cards of the list. */
export function changeElements(
  doc: GraphicDoc,
  { ids, listId }: Selection,
  change: (element: GraphicElement) => GraphicElement,
): GraphicDoc {
  const wanted = new Set(ids);
  const changeOne = (element: GraphicElement): GraphicElement => {
    if (wanted.has(element.id)) return change(element);
    return element.type === 'stack' ? changeHeld(element, changeOne) : element;
  };
  const elements =
    listId === undefined
      ? mapSame(doc.elements, changeOne)
      : mapSame(doc.elements, (list) => (list.id === listId ? changeHeld(list, changeOne) : list));
  return withElements(doc, elements);
}

/** What is selected, in the order in which it is drawn. */
export function selectedElements(doc: GraphicDoc, selection: Selection): readonly GraphicElement[] {
  const found: GraphicElement[] = [];
  changeElements(doc, selection, (element) => {
    found.push(element);
    return element;
  });
  return found;
}

/** Changes what a stack or a list holds directly: children, rows, headings and the pop-out card. */
export function changeHeld<E extends GraphicElement>(
  element: E,
  change: (element: GraphicElement) => GraphicElement,
): E {
  const parts = (elements: Elements) => mapSame(elements, change);
  const held = element as GraphicElement;
  if (held.type === 'stack') return patched(element, { children: parts(held.children) });
  if (held.type === 'ticker') return patched(element, { row: parts(held.row) });
  if (held.type !== 'repeater') return element;
  const { row, groupHeader, popout } = held;
  return patched(element, {
    row: parts(row),
    ...(groupHeader && { groupHeader: parts(groupHeader) }),
    ...(popout?.card && {
      popout: patched(popout, { card: patched(popout.card, { row: parts(popout.card.row) }) }),
    }),
  });
}

/** The one that was chosen last, wherever it stands. */
export function activeElement(doc: GraphicDoc, { ids, listId }: Selection): GraphicElement | undefined {
  const id = ids.at(-1);
  return id === undefined ? undefined : elementsById(doc, listId).get(id);
}

type ById = ReadonlyMap<string, GraphicElement>;

/** By the list in whose row they stand. After each change all panels ask for each selected element. */
const knownIn = oncePer((_: GraphicDoc) => new Map<string | undefined, ById>());

function elementsById(doc: GraphicDoc, listId: string | undefined): ById {
  const known = knownIn(doc);
  let byId = known.get(listId);
  if (!byId) {
    byId = findElements(doc, listId);
    known.set(listId, byId);
  }
  return byId;
}

function findElements({ elements }: GraphicDoc, listId: string | undefined): ById {
  const found = new Map<string, GraphicElement>();
  const note = (element: GraphicElement): GraphicElement => {
    if (!found.has(element.id)) found.set(element.id, element);
    return element.type === 'stack' ? changeHeld(element, note) : element;
  };
  if (listId === undefined) elements.forEach(note);
  else for (const list of elements) if (list.id === listId) changeHeld(list, note);
  return found;
}

/**
 * A change of fields of the selected elements. Of several, the locked ones stay as they are. A patch that goes by the
 * element is a function.
 */
export const patchElements =
  (patch: ElementPatch | ((element: GraphicElement) => ElementPatch)) =>
  (doc: GraphicDoc, selection: Selection): GraphicDoc =>
    changeElements(doc, selection, (element) =>
      isHeld(element, selection)
        ? element
        : patched(element, typeof patch === 'function' ? patch(element) : patch),
    );

/** A patch that goes by what the element looks like is a function. */
export const patchStyle =
  (patch: Patch<StyleSpec> | ((style: StyleSpec) => Patch<StyleSpec>)) =>
  (doc: GraphicDoc, selection: Selection): GraphicDoc =>
    changeElements(doc, selection, (element) => {
      if (isHeld(element, selection)) return element;
      const { style: before = {} } = element;
      const style = patched(before, typeof patch === 'function' ? patch(before) : patch);
      return patched(element, { style: Object.keys(style).length > 0 ? style : undefined });
    });

const isHeld = ({ locked }: GraphicElement, { ids }: Selection) => locked === true && ids.length > 1;

import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { oncePer } from '#common/lib/oncePer.ts';

/** An element, and where it stands. */
export interface ElementVisit {
  readonly element: GraphicElement;
  /** The list in one of whose parts it stands; of lists within lists the innermost. */
  readonly listId?: string;
  readonly part?: 'row' | 'heading' | 'card';
  /** The outermost stack around it, within the graphic or that part. */
  readonly stackId?: string;
}

/** All elements, wherever they stand, each before what it holds. */
export const walkElements: (doc: GraphicDoc) => readonly ElementVisit[] = oncePer((doc) =>
  doc.elements.flatMap((element) => visitsOf(element)),
);

/** The element and all that it holds. */
export function visitsOf(element: GraphicElement, place: Omit<ElementVisit, 'element'> = {}): ElementVisit[] {
  const inList = (part: ElementVisit['part'], elements: readonly GraphicElement[] = []) =>
    elements.flatMap((child) => visitsOf(child, { listId: element.id, part }));
  const visit = { ...place, element };
  switch (element.type) {
    case 'stack':
      return [
        visit,
        ...element.children.flatMap((child) => visitsOf(child, { stackId: element.id, ...place })),
      ];
    case 'ticker':
      return [visit, ...inList('row', element.row)];
    case 'repeater':
      return [
        visit,
        ...inList('row', element.row),
        ...inList('heading', element.groupHeader),
        ...inList('card', element.popout?.card?.row),
      ];
    default:
      return [visit];
  }
}

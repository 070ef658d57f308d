import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { Rect } from '#common/lib/rects.ts';
import { trigger, when } from '#common/templates/kit/data.ts';
import { graphicMoments } from '../graphicMoments.ts';
import { contains } from './freeSpot.ts';
import { coversBox } from './textHosts.ts';

/**
 * What a new layer waits for: what all others do, whatever some of them wait for besides, or the popups that an empty
 * graphic has already. Else it would stay on air while the card around it comes and goes.
 */
export function sharedMoment({
  elements,
  triggers = [],
}: Pick<GraphicDoc, 'elements' | 'triggers'>): VisibilityCondition | undefined {
  if (elements.length > 0) return graphicMoments(elements).condition;
  const all = triggers.flatMap(({ id }) => when(trigger(id, 'active'), 'eq', true).all);
  return all.length > 0 ? { all, ...(all.length > 1 && { match: 'any' }) } : undefined;
}

/**
 * The same for layers that stand in this place: they come and go with the card below them. Of several cards there it is
 * that of the selection, else they wait only for what all of the cards wait for.
 */
export function momentFor(
  doc: GraphicDoc,
  place: Rect | null,
  selected: readonly string[],
): VisibilityCondition | undefined {
  const cards = doc.elements.filter(
    ({ type, off, frame }) =>
      type === 'panel' && !off && place && contains(frame, place) && !coversBox(frame, doc.box),
  );
  const chosen = doc.elements.filter(({ id }) => selected.includes(id));
  const own = cards.filter(({ visible }) => chosen.some((one) => equal(one.visible, visible)));
  const below = own.length > 0 ? own : cards;
  return sharedMoment(below.length > 0 ? { elements: below } : doc);
}

/** Layers that have a moment of their own keep it. */
export function withMoment(
  made: readonly GraphicElement[],
  visible: VisibilityCondition | undefined,
): readonly GraphicElement[] {
  return visible ? made.map((element) => (element.visible ? element : { ...element, visible })) : made;
}

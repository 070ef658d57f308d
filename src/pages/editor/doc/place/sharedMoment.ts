import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { trigger, when } from '#common/templates/kit/data.ts';
import { graphicMoments } from '../graphicMoments.ts';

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

/** Layers that have a moment of their own keep it. */
export function withMoment(
  made: readonly GraphicElement[],
  visible: VisibilityCondition | undefined,
): readonly GraphicElement[] {
  return visible ? made.map((element) => (element.visible ? element : { ...element, visible })) : made;
}

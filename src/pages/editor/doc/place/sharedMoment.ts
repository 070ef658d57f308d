import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { trigger, when } from '#common/templates/kit/data.ts';

/**
 * What a new layer waits for: as all others do, or for the popups that an empty graphic has already. Else it would stay
 * on air while the card around it comes and goes.
 */
export function sharedMoment({
  elements,
  triggers = [],
}: Pick<GraphicDoc, 'elements' | 'triggers'>): VisibilityCondition | undefined {
  const [first, ...others] = elements;
  if (!first) {
    const all = triggers.flatMap(({ id }) => when(trigger(id, 'active'), 'eq', true).all);
    return all.length > 0 ? { all, ...(all.length > 1 && { match: 'any' }) } : undefined;
  }
  const { visible } = first;
  return others.every((other) => equal(other.visible, visible)) ? visible : undefined;
}

/** Layers that have a moment of their own keep it. */
export function withMoment(
  made: readonly GraphicElement[],
  visible: VisibilityCondition | undefined,
): readonly GraphicElement[] {
  return visible ? made.map((element) => (element.visible ? element : { ...element, visible })) : made;
}

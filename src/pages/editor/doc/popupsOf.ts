import type { GraphicElement } from '#common/document/format/elements.ts';
import { visitsOf } from './walk.ts';

/** The ids of the popups that bring the elements, or something in them, into the picture. */
export function popupsOf(elements: readonly GraphicElement[]): ReadonlySet<string> {
  const visits = elements.flatMap((element) => visitsOf(element));
  return new Set(
    visits.flatMap(({ element }) => [
      ...(element.visible?.all ?? []).flatMap(({ binding }) => binding.trigger ?? []),
      ...(element.type === 'repeater' && element.list.type === 'triggered'
        ? [element.list.trigger ?? '']
        : []),
    ]),
  );
}

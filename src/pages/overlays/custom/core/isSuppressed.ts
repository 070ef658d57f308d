import type { ContextType } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import type { SuppressedPartsContext } from '../contexts.ts';

/** Whether the element shows a part that the operator has switched off in the overlay that the graphic stands in for. */
export function isSuppressed(parts: ContextType<typeof SuppressedPartsContext>, el: GraphicElement): boolean {
  if (!parts) return false;
  const shows = ({ scope, field }: DataBinding) => parts.fields.has(`${scope}.${field}`);
  return (
    parts.types.has(el.type) ||
    ('binding' in el && el.binding !== undefined && shows(el.binding)) ||
    (el.visible?.all.some(({ binding }) => shows(binding)) ?? false) ||
    (el.type === 'text' && el.i18nKey !== undefined && parts.i18nKeys.has(el.i18nKey)) ||
    (el.type === 'image' && el.source !== undefined && parts.sources.has(el.source))
  );
}

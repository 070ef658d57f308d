/*
 * Shows a folded block of plain text about the first selected element: its id, type, place in its
 * list and, where it has one, its binding. Nothing can be edited here.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { elementsIn } from '../doc/elements.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import './inspectorTexts.ts';

/** How the document names the element: for whoever writes documents by hand, or reports a fault. */
export function ReadoutSection() {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const [element] = useSelected().elements;
  // Counted from 0 within the list that the selection is in. With nothing selected it is -1, which
  // isn't shown because of the return below.
  const place = useGraphic((draft, { selection }) =>
    elementsIn(draft, selection.listId).findIndex(({ id }) => id === element?.id),
  );
  if (!element) return null;
  const binding = 'binding' in element ? element.binding : undefined;
  // With a selector the binding reads scope(type).field, without one scope.field.
  const selector = binding?.selector ? `(${binding.selector.type})` : '';
  return (
    <Disclosure title={t('control.builder.inspector.advanced')} open={isOpen} onToggle={setOpen}>
      <pre className="ins-readout">
        {[
          `id: ${element.id}`,
          `type: ${element.type}`,
          `z: ${place}`,
          ...(binding ? [`binding: ${binding.scope}${selector}.${binding.field}`] : []),
        ].join('\n')}
      </pre>
    </Disclosure>
  );
}

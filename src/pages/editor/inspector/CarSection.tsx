/*
 * Offers the choice of a car for the selection. The first selected element decides whether the
 * section appears and which car is shown, while a pick goes to the builder as a patch.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { CarSubjectSelect } from '../values/CarSubjectSelect.tsx';
import './inspectorTexts.ts';

/** Whose photo, car, tyre or sectors it shows. */
export function CarSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements, inRow } = useSelected();
  const [element] = elements;
  // The check with "in" covers an empty selection first, then narrows the type, so that
  // element.car can be read below.
  if (!element || !('car' in element)) return null;
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      <CarSubjectSelect
        value={element.car}
        inRow={inRow}
        onChange={(car) => builder.change(patchElements({ car }))}
      />
    </PanelSection>
  );
}

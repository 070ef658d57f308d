import type { CarSelector } from '#common/domain/data/selectors.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { CarSubjectSelect } from '../values/CarSubjectSelect.tsx';
import './inspectorTexts.ts';

/** Whose photo, car, tyre, sectors or camera it shows. */
export function CarSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements, inRow } = useSelected();
  const [element] = elements;
  if (!element) return null;
  const section = (car: CarSelector, onChange: (car: CarSelector) => void) => (
    <PanelSection title={t('control.builder.inspector.content')}>
      <CarSubjectSelect value={car} inRow={inRow} onChange={onChange} />
    </PanelSection>
  );
  if ('car' in element) return section(element.car, (car) => builder.change(patchElements({ car })));
  if (element.type !== 'cameraFrame' || element.source.kind !== 'car') return null;
  return section(element.source.car, (car) =>
    builder.change(patchElements({ source: { kind: 'car', car } })),
  );
}

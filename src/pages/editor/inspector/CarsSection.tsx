import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { carsOf, changeCar } from '../doc/cars.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { CarSubjectSelect } from '../values/CarSubjectSelect.tsx';
import './inspectorTexts.ts';

/** Whose car several layers are about, or all that a stack holds: a copied step of a podium gets its place at once. */
export function CarsSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements } = useSelected();
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      {carsOf(elements).map((car, index) => (
        <CarSubjectSelect key={index} value={car} onChange={(next) => builder.change(changeCar(car, next))} />
      ))}
    </PanelSection>
  );
}

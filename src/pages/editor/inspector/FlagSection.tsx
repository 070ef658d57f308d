/*
 * Switches the selected flag element between the default flag and one bound to a value. The
 * presence of a binding is the whole state: the check mark reads it, and the picker for the exact
 * value appears with it. Changes go through the builder as patches of that one property.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow, useSelectedElement } from '../graphic/useSelected.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import './inspectorTexts.ts';

/** The flag of the session, or one that a car has alone. */
export function FlagSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('flag');
  const list = useListOfRow();
  if (!element) return null;
  const { binding } = element;
  // Switching on starts with the carFlag of the focused car, which the picker can then change.
  // Switching off writes undefined, so an earlier pick is not remembered: the next switching on
  // starts with the focused car again.
  const override = (isOn: boolean) =>
    builder.change(
      patchElements({
        binding: isOn ? { scope: 'car', selector: { type: 'focused' }, field: 'carFlag' } : undefined,
      }),
    );
  return (
    <PanelSection title={t('control.builder.inspector.content')}>
      <Check checked={binding !== undefined} onChange={override}>
        {t('control.builder.inspector.flagOverride')}
      </Check>
      {binding ? (
        <Line label={t('control.builder.text.value')} size="s">
          <BindingPicker
            label={t('control.builder.text.value')}
            binding={binding}
            kind="flag"
            list={list}
            onPick={(picked) => builder.change(patchElements({ binding: picked.binding }))}
          />
        </Line>
      ) : (
        <p className="ui-section-hint">{t('control.builder.inspector.flagDefault')}</p>
      )}
    </PanelSection>
  );
}

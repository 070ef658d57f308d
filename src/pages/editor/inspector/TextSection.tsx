import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow, useSelected } from '../graphic/useSelected.ts';
import { StyleColour } from '../style/StyleColour.tsx';
import { useStyleEdit } from '../style/styleEdit.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import './inspectorTexts.ts';

/** What a text says: its words or a live value, and their colour. */
export function TextSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const [element] = useSelected().elements;
  const list = useListOfRow();
  const edit = useStyleEdit();
  if (element?.type !== 'text' && element?.type !== 'dataText') return null;
  return (
    <PanelSection>
      {element.type === 'text' ? (
        <Line label={t('control.builder.text.words')} size="s">
          <TextField
            value={element.text}
            onChange={(text) => builder.change(patchElements({ text, i18nKey: undefined }), 'words')}
            wide
          />
        </Line>
      ) : (
        <Line label={t('control.builder.text.value')} size="s">
          <BindingPicker
            label={t('control.builder.text.value')}
            binding={element.binding}
            list={list}
            onPick={({ binding, format, fallback }) =>
              builder.change(patchElements({ binding, format, fallback }))
            }
          />
        </Line>
      )}
      <StyleColour edit={edit} kind="text" />
    </PanelSection>
  );
}

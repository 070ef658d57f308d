import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { activeElement, patchElements, patchStyle } from '../doc/elements.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { BindingPicker } from '../values/BindingPicker.tsx';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** What a text says: its words or a live value, and their colour. */
export function TextSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useGraphic((draft, { selection }) => activeElement(draft, selection));
  const list = useGraphic((draft, { selection: { listId } }) => {
    const holder = draft.elements.find(({ id }) => id === listId);
    return holder && 'list' in holder ? holder.list : undefined;
  });
  if (element?.type !== 'text' && element?.type !== 'dataText') return null;
  const { colorStyle, colorRaw = '' } = element.style ?? {};
  return (
    <>
      {element.type === 'text' ? (
        <Line label={t('control.builder.text.words')} size="s">
          <TextField
            value={element.text}
            onChange={(text) => builder.change(patchElements({ text, i18nKey: undefined }), 'text')}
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
      <Line label={t('control.builder.text.colour')} size="s">
        <ColourField
          value={colorStyle && 'raw' in colorStyle ? colorStyle.raw : colorRaw}
          onCommit={(raw) =>
            builder.change(
              patchStyle({ colorStyle: raw ? { raw } : undefined, color: undefined, colorRaw: undefined }),
              'colour',
            )
          }
        />
      </Line>
    </>
  );
}

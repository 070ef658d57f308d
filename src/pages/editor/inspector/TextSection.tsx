/*
 * Edits what a text element says, or which value a data text is bound to, with the text colour
 * below. The first selected element decides which of the two fields appears. Typed words go
 * through say, which makes the change for changeElements, while a picked value becomes a patch
 * through valuePatch.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { changeElements, patchElements } from '../doc/elements.ts';
import { valuePatch } from '../doc/valuePatch.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow, useSelected } from '../graphic/useSelected.ts';
import { useSay, useShownWords } from '../preview/useShownWords.ts';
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
  const { language, wordsOf, mostOf } = useShownWords();
  const say = useSay();
  // Works on the document and selection that the builder hands in when the edit runs, not on those
  // of this render.
  const store = (text: string) =>
    builder.change((doc, selection) => changeElements(doc, selection, say(text)), 'words');
  // Covers an empty selection too, where element is undefined. It stands after the hooks because
  // React needs the same hooks on every render.
  if (element?.type !== 'text' && element?.type !== 'dataText') return null;
  // Words that already have a version in the shown language are stored on commit, others on each
  // change. The first stored version therefore switches the field from one way to the other.
  return (
    <PanelSection>
      {element.type === 'text' ? (
        <Line label={t('control.builder.text.words')} size="s">
          <TextField
            value={wordsOf(element)}
            maxLength={mostOf(element)}
            // Without any letter a language has no words of its own: they aren't stored while somebody types.
            {...(element.versions?.[language]
              ? { onCommit: store }
              : { onChange: store, 'data-stored': true })}
            wide
          />
        </Line>
      ) : (
        <Line label={t('control.builder.text.value')} size="s">
          <BindingPicker
            label={t('control.builder.text.value')}
            binding={element.binding}
            list={list}
            onPick={(picked) => builder.change(patchElements(valuePatch(element, picked)))}
          />
        </Line>
      )}
      <StyleColour edit={edit} kind="text" />
    </PanelSection>
  );
}

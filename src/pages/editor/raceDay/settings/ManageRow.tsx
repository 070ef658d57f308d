/*
 * Edits one quick setting while the settings are being managed: its name, its place, its removal
 * and, for texts, how many letters it takes. Each action builds an edit from manage.ts for the id
 * of the setting and passes it to builder.change. Neither component keeps state of its own, so
 * what they show comes from the control handed in.
 */
import type { QuickControl } from '#common/document/format/document.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { MoveKeys } from '../../../core/ui/MoveKeys.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { layersOf, moveControl, nameFieldId, patchControl, removeControl } from './manage.ts';
import '../raceDayTexts.ts';

/**
 * The index counts from 0 and only decides which move keys work. With a count of 3, index 0 gets
 * no way up and index 2 no way down, because 2 < 2 is false.
 */
interface Props {
  control: QuickControl;
  index: number;
  count: number;
}

const layerKeys = { one: 'control.studio.quick.layersOne', other: 'control.studio.quick.layers' };

/** The name of a quick setting, its place among the others, and the way to be rid of it. */
export function ManageRow({ control, index, count }: Props) {
  const t = useTranslate();
  const language = useLanguage();
  const builder = useBuilder();
  const { id } = control;
  const name = controlWords(control.label, t);
  // Puts the name of the setting in front, so that the same keys in several rows can be told apart
  // by their labels.
  const labelOf = (words: string) => `${name}: ${words}`;
  return (
    <div className="opt-manage">
      <TextField
        wide
        size="s"
        id={nameFieldId(id)}
        label={t('control.studio.quick.rename')}
        value={name}
        maxLength={controlLimits.label}
        onCommit={(text) => {
          // A blank name is not stored and the setting keeps the one it had. Spaces at the ends
          // are cut off: "  Logo " is stored as "Logo".
          if (text.trim() !== '') builder.change(patchControl(id, { label: text.trim() }));
        }}
      />
      <small>{pluralText(language, layersOf(control).size, layerKeys)}</small>
      <MoveKeys
        upLabel={labelOf(t('control.studio.quick.moveUp'))}
        downLabel={labelOf(t('control.studio.quick.moveDown'))}
        onUp={index > 0 ? () => builder.change(moveControl(id, -1)) : undefined}
        onDown={index < count - 1 ? () => builder.change(moveControl(id, 1)) : undefined}
      />
      <Button
        kind="quiet"
        size="s"
        icon="x"
        label={labelOf(t('control.studio.quick.remove'))}
        onClick={() => builder.change(removeControl(id))}
      />
    </div>
  );
}

/** So that the words that others write have room. */
export function MostLetters({ control }: { control: QuickControl & { readonly kind: 'text' } }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { id, maxLength } = control;
  // Undefined takes away the setting's own limit. The number field is then empty with the general
  // limit as its placeholder, and TextSetting falls back to that same limit.
  const set = (letters: number | undefined) => builder.change(patchControl(id, { maxLength: letters }));
  return (
    <Line size="s" label={t('control.studio.quick.mostLetters')}>
      <NumberField
        value={maxLength ?? null}
        min={1}
        max={controlLimits.text}
        placeholder={String(controlLimits.text)}
        onCommit={set}
        onClear={() => set(undefined)}
      />
    </Line>
  );
}

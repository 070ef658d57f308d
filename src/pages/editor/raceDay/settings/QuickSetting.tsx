/*
 * Draws one quick setting as a labelled line, with the control that fits its kind. Each of these
 * controls reads its value from the draft and writes it with an edit from settingEdits, so a
 * change made elsewhere shows here as well. Toggles and texts are applied directly, while colours,
 * choices and data fields can also be tried out on the way. Pictures and motions have components
 * in modules of their own.
 */
import type { ComponentType } from 'react';
import type { QuickControl } from '#common/document/format/document.ts';
import { controlLimits } from '#common/document/format/limits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { controlWords } from '../../../forms/raceDay/controlWords.ts';
import { useTables } from '../../data/customData.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { useSay, useShownWords } from '../../preview/useShownWords.ts';
import { ColourControl } from '../../style/ColourControl.tsx';
import { fieldName } from '../../values/valueNames.ts';
import { MotionSetting } from './MotionSetting.tsx';
import { OptionKeys } from './OptionKeys.tsx';
import { PictureSetting } from './PictureSetting.tsx';
import {
  chooseOption,
  colourNow,
  fieldNow,
  isShown,
  runsOut,
  type Setting,
  setColour,
  setField,
  setShown,
  setText,
  textNow,
} from './settingEdits.ts';
import '../raceDayTexts.ts';

type Kind = QuickControl['kind'];

/**
 * The mapped type asks for a component for every kind, each taking a control of just that kind. A
 * kind added to QuickControl won't compile until it has an entry here.
 */
const controlsByKind: { readonly [K in Kind]: ComponentType<{ control: Setting<K> }> } = {
  color: ColourSetting,
  toggle: ToggleSetting,
  choice: ChoiceSetting,
  text: TextSetting,
  dataField: FieldSetting,
  image: PictureSetting,
  motion: MotionSetting,
};

interface Props {
  control: QuickControl;
  /** Something above it says how it is called. */
  hidesLabel?: boolean;
}

/** What a quick setting shows now, and what sets it. */
export function QuickSetting({ control, hidesLabel = false }: Props) {
  const t = useTranslate();
  // TypeScript can't tell that the component looked up fits this control. The cast holds because
  // the lookup uses the kind of the same control that is handed over below.
  const Control = controlsByKind[control.kind] as ComponentType<{ control: QuickControl }>;
  // These two show a grid of pictures or tiles and get a class of their own for it.
  const isWide = control.kind === 'motion' || control.kind === 'image';
  return (
    <Line
      size="s"
      label={controlWords(control.label, t)}
      className={`${isWide ? 'opt-wide' : ''} ${hidesLabel ? 'opt-bare' : ''}`}
    >
      <Control control={control} />
    </Line>
  );
}

/**
 * While a colour is tried, the builder gets an edit that isn't applied yet. When there is no
 * colour to try, that empty value goes on to tryOut and setColour is not called.
 */
function ColourSetting({ control }: { control: Setting<'color'> }) {
  const builder = useBuilder();
  const value = useGraphic((draft) => colourNow(draft, control));
  return (
    <ColourControl
      value={value}
      live={false}
      onChange={(colour) => builder.change(setColour(control, colour), control.id)}
      onTry={(colour) => builder.tryOut(colour && setColour(control, colour))}
    />
  );
}

/**
 * The two words stand in the order off, on: hidden comes first, shown second.
 */
function ToggleSetting({ control }: { control: Setting<'toggle'> }) {
  const t = useTranslate();
  const builder = useBuilder();
  const isOn = useGraphic((draft) => isShown(draft, control));
  return (
    <Toggle
      on={isOn}
      words={[t('control.studio.quick.hidden'), t('control.studio.quick.shown')]}
      label={controlWords(control.label, t)}
      onChange={(on) => builder.change(setShown(control, on))}
    />
  );
}

/**
 * The chosen option is left out of the check, so its chip is never disabled even if it runs out
 * itself. With a chosen and b running out, b is disabled with the reason as its title, while a and
 * c can be clicked.
 */
function ChoiceSetting({ control }: { control: Setting<'choice'> }) {
  const t = useTranslate();
  // With the graphic moved further down the list has no longer room for as many rows.
  const refused = useGraphic((draft) =>
    control.options
      .filter(({ id }) => id !== control.value && runsOut(draft, control, id))
      .map(({ id }) => id),
  );
  return (
    <OptionKeys
      options={control.options.map(({ id, label }) => ({
        value: id,
        label: controlWords(label, t),
        refused: refused.includes(id) ? t('control.studio.quick.runsOut') : undefined,
      }))}
      value={control.value ?? null}
      edit={(id) => chooseOption(control, id)}
    />
  );
}

function TextSetting({ control }: { control: Setting<'text'> }) {
  const t = useTranslate();
  const builder = useBuilder();
  // The two directions belong together: wordsOf takes part in reading the text that is shown, and
  // what was typed goes through say before setText stores it.
  const { wordsOf } = useShownWords();
  const say = useSay();
  const value = useGraphic((draft) => textNow(draft, control, wordsOf));
  return (
    <TextField
      wide
      title={t('control.studio.quick.textHint')}
      value={value}
      maxLength={control.maxLength ?? controlLimits.text}
      onCommit={(text) => builder.change(setText(control, say(text)))}
    />
  );
}

/**
 * A field is known by its position in the list, written as a string for OptionKeys: the third one
 * has the value "2", and Number turns it back into 2 for setField. A position that isn't in the
 * list marks no chip.
 */
function FieldSetting({ control }: { control: Setting<'dataField'> }) {
  const t = useTranslate();
  const tables = useTables();
  const now = useGraphic((draft) => fieldNow(draft, control));
  return (
    <OptionKeys
      options={control.fields.map((binding, index) => ({
        value: String(index),
        label: fieldName(binding, tables, t),
      }))}
      value={String(now)}
      edit={(index) => setField(control, Number(index))}
    />
  );
}

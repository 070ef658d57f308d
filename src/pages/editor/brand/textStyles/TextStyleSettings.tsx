/*
 * Shows the form for one text style. The controls read their values from the style that is passed
 * in, and a change goes out through update as a patch of one field together with the name of the
 * setting. The caller stores it, and the new style comes back as a prop. In the lists an empty
 * string stands for the default; it becomes undefined in the patch, which takes the field away.
 * Only the name holds text of its own while somebody types, by way of useLiveText.
 */
import { type TextStyle, textStyleLimits } from '#common/domain/themes/textStyles.ts';
import type { Patch } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useFonts } from '../useFonts.ts';
import { useLiveText } from '../useLiveText.ts';
import { KitNumberField } from './KitNumberField.tsx';
import { textStyleName } from './updateTextStyle.ts';
import './textStylesTexts.ts';

/** What one undo takes back. */
export type TextStyleSetting =
  'name' | 'role' | 'font' | 'size' | 'weight' | 'spacing' | 'line' | 'case' | 'numerals' | 'italic';

interface Props {
  style: TextStyle;
  /** Of the look. */
  mainFontId: string;
  /**
   * A field that is undefined in the patch is removed, while a field that is absent stays as it
   * is. The setting becomes part of the undo mark, so it has to fit the field that the patch
   * changes.
   */
  update: (patch: Patch<Omit<TextStyle, 'id'>>, setting: TextStyleSetting) => void;
  remove: () => void;
}

/**
 * The order counts: it is that of the choices here and that of the starter styles in
 * TextStylesSection.
 */
export const textStyleRoles = ['display', 'label', 'data'] as const;
/**
 * The weights on offer. A style with another weight gets its own added by weightsWith.
 */
const weights = [300, 400, 500, 600, 700, 800, 900] as const;
/**
 * The keys are what textTransform stores, the values only end the key of a label: "uppercase" is
 * stored and its label is looked up under "case.upper".
 */
const cases = { uppercase: 'upper', lowercase: 'lower', capitalize: 'title' } as const;
const numerals = { tabular: 'steady', proportional: 'natural' } as const;

/**
 * Object.keys gives plain strings. The cast brings the literal keys back, so that the chosen value
 * fits the field of the style without a check.
 */
const keysOf = <K extends string>(record: Readonly<Record<K, string>>) => Object.keys(record) as K[];

export function TextStyleSettings({ style, mainFontId, update, remove }: Props) {
  const t = useTranslate();
  const { options } = useFonts();
  const word = (key: string, vars = {}) => t(`control.studio.brand.textStyle.${key}`, vars);
  const fonts = options.map(({ id, label, custom }) => ({
    value: id,
    label: custom ? t('control.themes.fontCustomOption', { name: label }) : label,
  }));
  // Falls back to the bare id when no option has it, as while the uploaded fonts are still
  // unknown.
  const mainFont = options.find(({ id }) => id === mainFontId)?.label ?? mainFontId;
  // One that was deleted is still named.
  const lost = style.fontId && !options.some(({ id }) => id === style.fontId) ? [style.fontId] : [];
  // Choosing it takes the weight away: Number('') is 0, and 0 || undefined gives undefined.
  const usual = { value: '', label: word('fontDefault') };
  return (
    <>
      <Line label={word('name')}>
        <TextStyleNameField value={style.name} onCommit={(name) => update({ name }, 'name')} />
      </Line>
      <Line label={word('role')}>
        <Select
          value={style.role}
          options={textStyleRoles.map((role) => ({ value: role, label: word(`role.${role}`) }))}
          onChange={(role) => update({ role }, 'role')}
        />
      </Line>
      <Line label={word('font')}>
        <Select
          value={style.fontId ?? ''}
          options={[
            { value: '', label: word('fontMain', { name: mainFont }) },
            ...lost.map((id) => ({ value: id, label: id })),
            ...fonts,
          ]}
          onChange={(id) => update({ fontId: id || undefined }, 'font')}
        />
      </Line>
      <Line label={word('size')}>
        <KitNumberField
          field="fontSize"
          usual={word('fontDefault')}
          value={style.fontSize}
          onCommit={(fontSize) => update({ fontSize }, 'size')}
        />
      </Line>
      <Line label={word('weight')}>
        <Select
          value={String(style.fontWeight ?? '')}
          options={[usual, ...weightsWith(style.fontWeight).map((n) => ({ value: `${n}`, label: `${n}` }))]}
          onChange={(weight) => update({ fontWeight: Number(weight) || undefined }, 'weight')}
        />
      </Line>
      <Line label={word('spacing')}>
        <KitNumberField
          field="letterSpacing"
          usual={word('fontDefault')}
          value={style.letterSpacing}
          onCommit={(letterSpacing) => update({ letterSpacing }, 'spacing')}
        />
      </Line>
      <Line label={word('lineHeight')}>
        <KitNumberField
          field="lineHeight"
          usual={word('fontDefault')}
          value={style.lineHeight}
          onCommit={(lineHeight) => update({ lineHeight }, 'line')}
        />
      </Line>
      <Line label={word('case')}>
        <Select
          value={style.textTransform ?? ''}
          options={[
            { value: '', label: word('case.none') },
            ...keysOf(cases).map((value) => ({ value, label: word(`case.${cases[value]}`) })),
          ]}
          onChange={(textTransform) => update({ textTransform: textTransform || undefined }, 'case')}
        />
      </Line>
      <Line label={word('numerals')}>
        <Select
          value={style.numerals ?? ''}
          options={[
            { value: '', label: word('fontDefault') },
            ...keysOf(numerals).map((value) => ({ value, label: word(`numerals.${numerals[value]}`) })),
          ]}
          onChange={(value) => update({ numerals: value || undefined }, 'numerals')}
        />
      </Line>
      <div className="ts-end">
        <Check
          checked={style.italic === true}
          onChange={(on) => update({ italic: on || undefined }, 'italic')}
        >
          {word('italic')}
        </Check>
        <Button kind="warn" size="s" onClick={remove}>
          {word('delete')}
        </Button>
      </div>
    </>
  );
}

/** A look from elsewhere may have one between them. */
function weightsWith(own: number | undefined): readonly number[] {
  // The set drops a weight that is offered already, so 400 adds nothing, while 450 lands between
  // 400 and 500. The comparison is needed because a plain sort goes by text and would put 1000
  // before 300.
  return [...new Set([...weights, ...(own === undefined ? [] : [own])])].sort((a, b) => a - b);
}

/**
 * Stores the name with every letter that changes what textStyleName makes of it. After "Head" a
 * typed space stays visible, yet nothing is stored, since "Head " still reads as "Head". A blank
 * text reads as null: the error shows, the old name stays stored, and it comes back when the field
 * is left, because keepsWrong isn't set.
 */
function TextStyleNameField({ value, onCommit }: { value: string; onCommit: (name: string) => void }) {
  const t = useTranslate();
  const field = useLiveText(value, { read: textStyleName, store: onCommit });
  return (
    <TextField
      wide
      maxLength={textStyleLimits.name}
      value={field.text}
      data-stored={!field.isWrong || undefined}
      onChange={field.onChange}
      onBlur={field.onBlur}
      error={field.isWrong ? t('control.studio.brand.textStyle.nameNeeded') : null}
    />
  );
}

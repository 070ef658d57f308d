/*
 * Picks the input that suits the kind of a live field and reports a new value through onChange,
 * without storing anything. The kinds exclude each other, so one input at most is drawn. Names of
 * the field and its options go through controlWords, but a choice still reports the option's id,
 * so the stored value does not depend on the language.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { colourToHex, parseCssColour } from '../../core/theme/colour.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { type LiveField, type LiveValue, textFieldMaxLength } from '../../overlays/custom/live/liveFields.ts';
import { controlWords } from './controlWords.ts';

interface Props {
  field: LiveField;
  /**
   * Shown as text by String() except in a toggle, which is on for exactly true. In a colour, ''
   * means that none is chosen: the badge appears then.
   */
  value: LiveValue;
  /** Of a colour that follows the look, what it looks like now. */
  designColour: string | null;
  /**
   * Called with the bare value; which field it belongs to is known to the caller's closure.
   */
  onChange: (value: LiveValue) => void;
  /** Enter in a text. */
  onEnter: () => void;
}

export function LiveFieldControl({ field, value, designColour, onChange, onEnter }: Props) {
  const t = useTranslate();
  return (
    <Line label={controlWords(field.label, t)} className="rd-line">
      {field.kind === 'text' && (
        <TextField
          wide
          value={String(value)}
          maxLength={textFieldMaxLength(field)}
          onChange={onChange}
          onKeyDown={({ key }) => key === 'Enter' && onEnter()}
        />
      )}
      {field.kind === 'toggle' && <Toggle on={value === true} onChange={onChange} />}
      {field.kind === 'choice' && (
        <Select
          value={String(value)}
          options={field.options.map(({ id, label }) => ({ value: id, label: controlWords(label, t) }))}
          onChange={onChange}
        />
      )}
      {field.kind === 'color' && (
        <>
          <ColourField
            value={String(value)}
            placeholder={designColour?.toUpperCase()}
            onCommit={(colour) => {
              // What cannot be parsed as a colour is dropped without a call. The rest is reported
              // in the one form that colourToHex writes, however it was typed, and only from its
              // rgb part.
              const parsed = parseCssColour(colour);
              if (parsed) onChange(colourToHex(parsed.rgb));
            }}
          />
          {value === '' && <Badge>{t('control.cgq.brandColour')}</Badge>}
        </>
      )}
    </Line>
  );
}

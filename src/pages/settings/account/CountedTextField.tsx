/*
 * Renders one profile field, as a text area or a single line depending on `long`, with a counter
 * beside it. It holds no state: each edit goes up with the field's key, and the new text comes
 * back as `value`.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { Line } from '../../core/ui/Line.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import type { CountedField } from './profileFields.ts';
import './account.css';

interface Props<K extends string> {
  field: CountedField<K>;
  value: string | undefined;
  onChange: (key: K, text: string) => void;
  t: Translate;
}

/** A text of limited length, with how much of it is used. */
export function CountedTextField<K extends string>({ field, value = '', onChange, t }: Props<K>) {
  const { key, labelKey, long, max } = field;
  const label = t(labelKey);
  // A missing value counts as empty, so a limit of 200 shows 0/200. The length is in UTF-16 units:
  // many emoji count as two.
  const shared = { label, value, maxLength: max, onChange: (text: string) => onChange(key, text) };
  return (
    <Line size="l" label={label}>
      <span className="dp-field">
        {long ? <TextArea {...shared} rows={4} className="dp-textarea" /> : <TextField {...shared} wide />}
        <span className="dp-count">{`${value.length}/${max}`}</span>
      </span>
    </Line>
  );
}

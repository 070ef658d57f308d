import { useState } from 'react';
import { readNumber, writeNumber } from '../../../core/texts/numbers.ts';
import { useDecimalComma } from '../../../core/texts/useTranslate.ts';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  label: string;
  /** NaN while no number stands there. */
  value: number;
  onChange: (value: number) => void;
}

/** A number within a calculation: it is worked out again with each letter, so a half typed one counts as none. */
export function NumberText({ label, value, onChange }: Props) {
  const decimalComma = useDecimalComma();
  const [typed, setTyped] = useState({ text: '', value: Number.NaN });
  const written = Number.isFinite(value) ? writeNumber(value, decimalComma) : '';
  return (
    <TextField
      wide
      label={label}
      inputMode="decimal"
      maxLength={64}
      autoComplete="off"
      value={Object.is(typed.value, value) ? typed.text : written}
      onChange={(next) => {
        // "1e3", as pocket calculators write a thousand.
        const [, digits = next, power = '0'] = /^(.*\d)e([+-]?\d+)$/i.exec(next.trim()) ?? [];
        const read = Number(`${readNumber(digits, decimalComma) ?? Number.NaN}e${power}`);
        setTyped({ text: next, value: read });
        onChange(read);
      }}
    />
  );
}

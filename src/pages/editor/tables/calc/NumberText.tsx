import { useState } from 'react';
import { useLanguage } from '../../../core/texts/useTranslate.ts';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  label: string;
  /** NaN while no number stands there. */
  value: number;
  onChange: (value: number) => void;
}

const numberForm = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:[eE][+-]?\d+)?$/;

/** A number within a calculation: it is worked out again with each letter, so a half typed one counts as none. */
export function NumberText({ label, value, onChange }: Props) {
  const point = useLanguage() === 'en' ? '.' : ',';
  const [typed, setTyped] = useState({ text: writtenAs(value, point), value });
  const text = Object.is(typed.value, value) ? typed.text : writtenAs(value, point);
  return (
    <TextField
      wide
      label={label}
      inputMode="decimal"
      maxLength={64}
      autoComplete="off"
      value={text}
      onChange={(next) => {
        const plain = next.trim().replace(',', '.');
        const read = numberForm.test(plain) ? Number(plain) : Number.NaN;
        setTyped({ text: next, value: read });
        onChange(read);
      }}
    />
  );
}

function writtenAs(value: number, point: string): string {
  return Number.isFinite(value) ? String(value).replace('.', point) : '';
}

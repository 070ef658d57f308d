import { useEffect, useRef, useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { TextField } from '../../../core/ui/TextField.tsx';

interface Props {
  label?: string;
  value: string;
  /** Hears each name, and never an empty one: nothing of the tables could be stored with it. */
  onChange: (name: string) => void;
  unit?: string;
  /** Takes the keyboard at once, with the whole name chosen where it is a new one. */
  autoFocus?: 'all' | 'end' | undefined;
  wide?: boolean;
  className?: string;
}

/** The name of a table or a column. Left empty, it stays what it was. */
export function TableNameField({ value, onChange, autoFocus, ...rest }: Props) {
  const [typed, setTyped] = useState<string | null>(null);
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (autoFocus) input.current?.focus();
    if (autoFocus === 'all') input.current?.select();
  }, [autoFocus]);
  return (
    <TextField
      {...rest}
      ref={input}
      value={typed ?? value}
      maxLength={customDataLimits.nameLength}
      onChange={(text) => {
        const isName = text.trim() !== '';
        setTyped(isName ? null : text);
        if (isName) onChange(text);
      }}
      onBlur={() => setTyped(null)}
    />
  );
}

import type { InputEvent } from 'react';
import { ColourField } from '../../../core/ui/ColourField.tsx';
import { parseColourCode } from './colourCode.ts';

interface Props {
  label: string;
  /** "#rrggbb". */
  value: string;
  /** Of the theme, where the look has none of its own. */
  placeholder?: string;
  onCommit: (colour: string) => void;
  onTry?: (colour: string | null) => void;
}

/** A colour of the look. It is set as soon as its code is whole, without Enter. */
export function ColourCodeField({ value, onCommit, ...props }: Props) {
  const commit = (colour: string | null) => {
    if (colour && colour !== value.toLowerCase()) onCommit(colour);
  };
  const hear = ({ target }: InputEvent<HTMLElement>) => {
    // The picker that floats above has fields of its own.
    const isOwn =
      target instanceof HTMLInputElement && target.type === 'text' && !target.closest('[popover]');
    if (isOwn) commit(parseColourCode(target.value, true));
  };
  return (
    <span className="kit-code" onInput={hear}>
      <ColourField {...props} value={value} onCommit={(text) => commit(parseColourCode(text))} />
    </span>
  );
}

import './ui.css';
import type { ComponentProps } from 'react';
import { useLabel } from './lineContext.ts';
import { useDraft } from './useDraft.ts';

interface Props extends Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: string;
  /** Hears every letter. */
  onChange?: (text: string) => void;
  /** Hears the text when the field is left; Escape drops it. False: it couldn't be stored, and stays typed. */
  onCommit?: (text: string) => unknown;
}

/** Text of several lines. */
export function TextArea({ label, value, onChange, onCommit, className = '', rows = 4, ...rest }: Props) {
  const draft = useDraft((text) => (text === value ? undefined : onCommit?.(text)), { keepsUnsent: true });
  const name = useLabel(label);
  return (
    <span className={`ui-well rows wide ${rest.disabled ? 'off' : ''} ${className}`}>
      <textarea
        aria-label={name}
        rows={rows}
        {...(onCommit
          ? { value: draft.typed ?? value, ...draft.field }
          : { value, onChange: (event) => onChange?.(event.target.value) })}
        {...rest}
      />
    </span>
  );
}

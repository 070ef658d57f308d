import './ui.css';
import './uiTexts.ts';
import type { ComponentProps, ReactNode } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import { useLabel, useSize } from './lineContext.ts';
import { Message } from './Message.tsx';
import { useDraft } from './useDraft.ts';

interface Props extends Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'size'> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: string;
  /** Hears every letter. */
  onChange?: (text: string) => void;
  /** Hears what is stored by Enter or by leaving the field; Escape drops it. False: it couldn't be, and stays typed. */
  onCommit?: (text: string) => unknown;
  /** A pause in the typing stores too. Not for what viewers see at once. */
  storesPauses?: boolean;
  /** What is wrong with this text, in one sentence. It is said while somebody types, and the text isn't stored. */
  check?: (text: string) => string | null;
  size?: 's' | 'm';
  icon?: IconName;
  unit?: string;
  /** A letter in front: X, Y, W, H. */
  mark?: string;
  /** What is wrong with the text, in one sentence. */
  error?: string | null;
  /** Set elsewhere. */
  locked?: boolean;
  /** As wide as its place. */
  wide?: boolean;
  /** Buttons at the end, of the class "ui-well-key". */
  children?: ReactNode;
}

export function TextField({
  label,
  value,
  onChange,
  onCommit,
  storesPauses = false,
  check,
  size,
  icon,
  unit,
  mark,
  error,
  locked = false,
  wide = false,
  className = '',
  children,
  ...input
}: Props) {
  const draft = useDraft(
    (text) => {
      if (text === value) return undefined;
      return check?.(text) ? false : onCommit?.(text);
    },
    { keepsUnsent: true, storedAtPauses: storesPauses ? value : undefined },
  );
  const t = useTranslate();
  const name = useLabel(label);
  const height = useSize(size);
  const refused = draft.typed === null ? null : check?.(draft.typed);
  const wrong = error || refused || (draft.isUnsent ? t('ui.unsent') : null);
  const isOff = input.disabled || locked;
  return (
    <span className={`ui-input ${wide ? 'wide' : ''} ${className}`}>
      <span className={`ui-well ${height} ${wrong ? 'bad' : ''} ${isOff ? 'off' : ''}`}>
        {mark && <span className="ui-mark">{mark}</span>}
        <input
          type="text"
          aria-label={name}
          aria-invalid={wrong ? true : undefined}
          readOnly={locked}
          {...input}
          {...(onCommit
            ? {
                value: draft.typed ?? value,
                'data-stored': draft.field['data-stored'],
                onChange: draft.field.onChange,
                onBlur: (event) => {
                  draft.field.onBlur();
                  input.onBlur?.(event);
                },
                onKeyDown: (event) => {
                  input.onKeyDown?.(event);
                  if (!event.defaultPrevented) draft.field.onKeyDown(event);
                },
              }
            : { value, onChange: (event) => onChange?.(event.target.value) })}
        />
        {unit && <span className="ui-unit">{unit}</span>}
        {locked ? <Icon name="lock" /> : icon && <Icon name={icon} />}
        {children}
      </span>
      {wrong && <Message>{wrong}</Message>}
    </span>
  );
}

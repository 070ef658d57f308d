import './uiTexts.ts';
import { type CSSProperties, type MouseEvent, use, useState } from 'react';
import { isColourValue } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { parseCssColour } from '../theme/colour.ts';
import { ColourPicker } from './ColourPicker.tsx';
import { hexOf, isSameColour, withHash } from './canonicalColour.ts';
import { ColourNameContext } from './colourNames.ts';
import { Icon } from './Icon.tsx';
import { useLabel } from './lineContext.ts';
import { Message } from './Message.tsx';
import { useDraft } from './useDraft.ts';

export interface ColourToken {
  /** What is stored: a name that follows the theme. */
  readonly value: string;
  readonly label: string;
  /** What it looks like now. */
  readonly colour: string;
}

interface Props {
  /** Its name, where no `Line` gives one. */
  label?: string;
  /** A colour, or the value of a token; empty when none is set. */
  value: string;
  onCommit: (value: string) => void;
  /** Shows a colour of the picker while it is only looked at; null ends that. */
  onTry?: (value: string | null) => void;
  /** Named colours that can be picked instead. */
  tokens?: readonly ColourToken[];
  /** The picker offers transparency. */
  transparent?: boolean;
  /** What shows while none is set. */
  placeholder?: string;
  disabled?: boolean;
  className?: string;
}

export function ColourField(props: Props) {
  const { value, onCommit, onTry, tokens, placeholder, transparent, disabled, className = '' } = props;
  const t = useTranslate();
  const label = useLabel(props.label);
  const nameOf = use(ColourNameContext);
  const [pickerAt, setPickerAt] = useState<Element | null>(null);
  const token = tokens?.find((entry) => entry.value === value);
  const colour = token?.colour ?? value;
  const draft = useDraft(
    (text) => {
      const typed = withHash(text);
      if (typed !== '' && !isColour(typed)) return false;
      // Not everything that is stored can be a name, or a code of three digits.
      if (!isSameColour(typed, value)) onCommit(hexOf(typed) ?? typed);
      return true;
    },
    { keepsUnsent: true },
  );
  const isWrong = draft.typed !== null && draft.typed.trim() !== '' && !isColour(withHash(draft.typed));
  const seen = colour || placeholder || '';
  const rgb = parseCssColour(seen)?.rgb;
  const name = token ? undefined : nameOf(value);
  const toggle = (event: MouseEvent<HTMLElement>) =>
    setPickerAt(pickerAt ? null : event.currentTarget.parentElement);
  return (
    <span className={`ui-input ${className}`}>
      <span className={`ui-well ${isWrong ? 'bad' : ''} ${disabled ? 'off' : ''}`}>
        {/* The key at the end does the same for the keyboard. */}
        <button
          type="button"
          className="ui-swatch"
          tabIndex={-1}
          aria-hidden="true"
          disabled={disabled}
          style={(rgb ? { '--swatch': seen } : {}) as CSSProperties}
          onClick={toggle}
        />
        <input
          type="text"
          aria-label={label}
          aria-invalid={isWrong || undefined}
          spellCheck={false}
          placeholder={placeholder}
          value={draft.typed ?? token?.label ?? (value.startsWith('#') ? value.toUpperCase() : value)}
          disabled={disabled}
          onFocus={(event) => event.target.select()}
          {...draft.field}
        />
        {name && <span className="ui-colour-name">{name}</span>}
        <button
          type="button"
          className="ui-well-key"
          aria-label={`${label}: ${t('ui.colour.choose')}`}
          aria-haspopup="dialog"
          disabled={disabled}
          onClick={toggle}
        >
          <Icon name={tokens ? 'chevron-down' : 'color-picker'} />
        </button>
      </span>
      {isWrong && <Message floats>{t('ui.colour.wrong')}</Message>}
      {pickerAt && (
        <ColourPicker
          label={label}
          colour={colour || placeholder || ''}
          transparent={transparent}
          tokens={tokens}
          anchor={pickerAt}
          onCommit={(picked) => {
            draft.drop();
            onCommit(picked);
          }}
          onTry={onTry}
          onClose={() => setPickerAt(null)}
        />
      )}
    </span>
  );
}

/** A word must be a colour's name here: it is to be seen at once. */
function isColour(text: string): boolean {
  return isColourValue(text) && parseCssColour(text) !== null;
}

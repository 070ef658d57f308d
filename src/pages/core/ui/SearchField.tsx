import './uiTexts.ts';
import { useRef } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import { TextField } from './TextField.tsx';

interface Props {
  /** What is searched: "Search overlays". */
  label?: string;
  value: string;
  onChange: (text: string) => void;
  wide?: boolean;
  className?: string;
}

/** Escape empties it first. */
export function SearchField({ label, value, onChange, wide, className }: Props) {
  const t = useTranslate();
  const input = useRef<HTMLInputElement>(null);
  return (
    <TextField
      ref={input}
      label={label ?? t('ui.search')}
      placeholder={label ?? t('ui.search')}
      value={value}
      onChange={onChange}
      icon={value === '' ? 'search' : undefined}
      wide={wide}
      className={className}
      inputMode="search"
      spellCheck={false}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || value === '') return;
        event.stopPropagation();
        onChange('');
      }}
    >
      {value !== '' && (
        <button
          type="button"
          className="ui-well-key"
          aria-label={t('ui.clear')}
          onClick={() => {
            onChange('');
            input.current?.focus();
          }}
        >
          <Icon name="x" />
        </button>
      )}
    </TextField>
  );
}

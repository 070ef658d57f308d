import './uiTexts.ts';
import { type RefObject, useEffect, useRef } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import { focusableIn } from './moveFocus.ts';
import { TextField } from './TextField.tsx';

interface Props {
  /** What is searched: "Search overlays". */
  label?: string;
  value: string;
  onChange: (text: string) => void;
  wide?: boolean;
  className?: string;
  /**
   * Enter presses the first choice below: see `useChoicePreview`. False while nothing is found where other choices follow:
   * it would press one of those.
   */
  picks?: boolean;
  /** Where the keyboard goes on from there; else it stays at that choice. */
  onPicked?: () => void;
}

/** Escape empties it first. Down leads to what was found. */
export function SearchField({ label, value, onChange, wide, className, picks = false, onPicked }: Props) {
  const t = useTranslate();
  const input = useRef<HTMLInputElement>(null);
  useDownToFound(input);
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
        if (value === '') return;
        if (event.key === 'Enter' && picks && !event.repeat && !event.nativeEvent.isComposing) {
          const found = firstBelow(event.currentTarget, '[data-choice]');
          // The same press would meet it once more.
          event.preventDefault();
          // In the field "Undo" would take back the search, not the choice.
          found?.focus();
          found?.click();
          if (found) onPicked?.();
        }
        if (event.key !== 'Escape') return;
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

/** Tabs, headings and what folds a group stand between the field and what it found. */
const between = '.ui-well-key, [role=tab], header *, [aria-expanded]';

function firstBelow(field: Element, selector?: string): HTMLElement | undefined {
  const around = field.closest('[popover], [role=dialog], [data-region]') ?? document.body;
  return focusableIn(around, selector).find(
    (item) =>
      field.compareDocumentPosition(item) & Node.DOCUMENT_POSITION_FOLLOWING && !item.matches(between),
  );
}

/** Unless what stands around the field has its own use for the key: the page hears it last. */
function useDownToFound(input: RefObject<HTMLInputElement | null>): void {
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      const { key, target, defaultPrevented, altKey, ctrlKey, metaKey, shiftKey } = event;
      const field = input.current;
      if (key !== 'ArrowDown' || !field || target !== field || defaultPrevented) return;
      if (altKey || ctrlKey || metaKey || shiftKey) return;
      const found = firstBelow(field);
      if (!found) return;
      event.preventDefault();
      found.focus();
    };
    document.addEventListener('keydown', onKey);
    return () => document.removeEventListener('keydown', onKey);
  }, [input]);
}

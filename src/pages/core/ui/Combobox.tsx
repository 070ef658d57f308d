/*
 * Lets somebody narrow a list by typing and pick one entry with the keyboard or the pointer.
 * Everything hangs on `typed`: null means closed, and any string, even an empty one, means open.
 * While open, each render ranks the options against it, cuts the result to `shownAtMost` and hands
 * that to `ComboList`, which draws the rows while the focus stays in the text field. The choice
 * itself belongs to the owner: a pick only reports the value, and the field shows its label once
 * `value` comes back changed.
 */
import './uiTexts.ts';
import { Fragment, type KeyboardEvent, useId, useRef, useState } from 'react';
import { wrap } from '#common/lib/wrap.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { ComboList } from './ComboList.tsx';
import { rankSearchResults, searchHighlightRanges } from './fuzzySearch.ts';
import { useLabel } from './lineContext.ts';
import { TextField } from './TextField.tsx';

export interface ComboOption<V extends string | number = string> {
  /**
   * Must be unique within the options: it is the row's React key, and the chosen option is the
   * first one with this value.
   */
  readonly value: V;
  readonly label: string;
  /** Stands in front and is searched too: a car number. */
  readonly mark?: string;
}

interface Props<V extends string | number> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  options: readonly ComboOption<V>[];
  /** The chosen one; its label stands in the field. */
  value?: V | null;
  onPick: (value: V) => void;
  placeholder?: string;
  /** "3 of 60 drivers", from the two numbers. */
  countText?: (found: number, all: number) => string;
  wide?: boolean;
  disabled?: boolean;
  className?: string;
}

/** More are found by typing further. */
const shownAtMost = 50;

/** Finds one of many by typing. */
export function Combobox<V extends string | number>(props: Props<V>) {
  const { options, value = null, onPick, countText, placeholder, ...look } = props;
  const t = useTranslate();
  const label = useLabel(props.label);
  const id = useId();
  // The list's anchor. `Float` doesn't count a press inside its anchor as one outside, so clicking
  // the field leaves an open list open.
  const field = useRef<HTMLSpanElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  // An index into `shown`, not into `options`.
  const [marked, setMarked] = useState(0);
  const isOpen = typed !== null;
  const chosen = options.find((option) => option.value === value);
  // With 60 options and nothing typed, `matches` holds 60 and `shown` 50; the count below the rows
  // is taken from `matches`, so it still says 60.
  const matches = isOpen ? findOptions(options, typed) : [];
  const shown = matches.slice(0, shownAtMost);

  const open = (text: string) => {
    setTyped(text);
    // The rows differ after each keystroke, so an old index would point at some other option; the
    // best match is first.
    setMarked(0);
  };
  const pick = (option: ComboOption<V> | undefined) => {
    // Closes even without an option: Enter with no matches ends the typing and reports nothing.
    setTyped(null);
    if (option) onPick(option.value);
  };
  /** Whoever points has done with the field: what he presses next is no text for it, but a command. */
  const pickByPointer = (option: ComboOption<V>) => {
    pick(option);
    field.current?.querySelector('input')?.blur();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      // The first arrow press only opens, with the first row marked; the mark moves from the
      // second press on.
      if (!isOpen) open('');
      else if (shown.length > 0) setMarked(wrap(marked + step, shown.length));
    } else if (isOpen && event.key === 'Enter') {
      event.preventDefault();
      pick(shown[marked]);
    } else if (isOpen && event.key === 'Escape') {
      // Handlers further up don't get this Escape, so it closes the list alone. With the list
      // closed, Escape passes through.
      event.stopPropagation();
      setTyped(null);
    }
  };

  return (
    <span ref={field} className="ui-combo">
      <TextField
        {...look}
        label={label}
        role="combobox"
        aria-expanded={isOpen}
        aria-controls={isOpen ? `${id}-list` : undefined}
        aria-activedescendant={isOpen && shown[marked] ? `${id}-${marked}` : undefined}
        aria-autocomplete="list"
        autoComplete="off"
        spellCheck={false}
        placeholder={placeholder}
        value={typed ?? chosen?.label ?? ''}
        onChange={open}
        onClick={() => !isOpen && open('')}
        onBlur={() => setTyped(null)}
        onKeyDown={onKeyDown}
        icon={isOpen ? 'search' : 'chevron-down'}
      />
      {isOpen && field.current && (
        <ComboList
          id={id}
          label={label}
          anchor={field.current}
          options={shown}
          marked={marked}
          value={value}
          onPick={pickByPointer}
          onClose={() => setTyped(null)}
          face={(text) => <Marked text={text} query={typed} />}
        >
          <div className="ui-menu-head" role="status">
            {matches.length === 0
              ? t('ui.combo.none')
              : (countText?.(matches.length, options.length) ??
                t('ui.combo.found', { found: matches.length, all: options.length }))}
          </div>
        </ComboList>
      )}
    </span>
  );
}

/** The best first; all while nothing is typed. */
function findOptions<O extends Pick<ComboOption, 'label' | 'mark'>>(
  options: readonly O[],
  text: string,
): readonly O[] {
  // Blanks alone count as nothing typed, and the options keep their given order.
  if (text.trim() === '') return options;
  return rankSearchResults(options, text, ({ label, mark }) => [label, mark]).map(({ item }) => item);
}

/** The found letters are bold. */
function Marked({ text, query }: { text: string; query: string }) {
  // Expects ranges in ascending order without overlap, since each plain piece starts where the
  // previous range ended. For "Anna" with [0,1] and [2,3]: bold "A", plain "n", bold "n", then the
  // rest, "a". Without ranges the last slice is the whole text.
  const found = searchHighlightRanges(text, query);
  return (
    <>
      {found.map(([start, end], index) => (
        <Fragment key={start}>
          {text.slice(found[index - 1]?.[1] ?? 0, start)}
          <b>{text.slice(start, end)}</b>
        </Fragment>
      ))}
      {text.slice(found.at(-1)?.[1] ?? 0)}
    </>
  );
}

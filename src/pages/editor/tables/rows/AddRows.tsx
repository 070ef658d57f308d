/*
 * A text field with a list of suggestions that adds rows to a table, one by one or for all drivers
 * of the roster at once. What is typed goes to rowOptions for the list and to namedOption when it
 * is submitted without a marked option. A pick or a clear name ends in add, which lets withRows
 * leave out rows that exist or no longer fit before onAdd gets the new table. The focus stays in
 * the field throughout, and marked alone tells which option the keys have reached.
 */
import { type KeyboardEvent, useId, useRef, useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { wrap } from '#common/lib/wrap.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ComboList } from '../../../core/ui/ComboList.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { scopeText } from '../../data/dataWords.ts';
import type { DriverSources } from '../../data/driverNames.ts';
import type { EntityCar } from '../../data/previewRows.ts';
import { hasRowFor, namedOption, type RowOption, rowOptions, withRows } from './rowOptions.ts';

interface Props {
  table: CustomDataCollection;
  cars: readonly EntityCar[];
  drivers: DriverSources;
  onAdd: (table: CustomDataCollection, keys: readonly string[]) => void;
}

/** Finds a driver, a team or a class by typing, and gives each a row. */
export function AddRows({ table, cars, drivers, onAdd }: Props) {
  const t = useTranslate();
  const id = useId();
  const box = useRef<HTMLSpanElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const [query, setQuery] = useState('');
  const [isOpen, setOpen] = useState(false);
  // An index into the options, or -1 for none. It has to go back to -1 whenever the text changes,
  // as the same index would then mean somebody else.
  const [marked, setMarked] = useState(-1);
  const [message, setMessage] = useState<string | null>(null);
  const isFull = Object.keys(table.rows).length >= customDataLimits.rows;
  // Worked out only while the list is open. The handlers below call rowOptions themselves, since
  // they also need the options when it is closed.
  const options = isOpen && !isFull ? rowOptions(table, query, { cars, drivers }, t) : [];
  const isListed = options.length > 0;
  const isMissing = (custId: number) => !Object.hasOwn(table.rows, custId);
  // Ids of the roster that have no row yet. Other scopes have no such button, so their list stays
  // empty.
  const roster = table.scope === 'driver' ? [...drivers.roster.keys()].filter(isMissing) : [];

  const add = (keys: readonly string[]) => {
    const next = withRows(table, keys);
    // Nothing is reported when every key has a row already or the table is full.
    if (next.keys.length > 0) onAdd(next.table, next.keys);
  };
  const type = (text: string) => {
    setQuery(text);
    setOpen(true);
    setMarked(-1);
    setMessage(null);
  };
  const pick = (option: RowOption) => {
    add([option.key]);
    // Also clears the mark and the message, but opens the list, which is why it is closed right
    // after.
    type('');
    setOpen(false);
    input.current?.focus();
  };
  // Enter and the button both come here. A marked option wins; otherwise the text has to mean
  // exactly one option, or a message says why no row was added.
  const submit = () => {
    const listed = rowOptions(table, query, { cars, drivers }, t);
    const chosen = isOpen ? listed[marked] : undefined;
    if (chosen) return pick(chosen);
    setOpen(true);
    input.current?.focus();
    if (query.trim() === '') return;
    const named = namedOption(query, listed);
    const text = query.trim();
    // An id that nobody known has needs a second press. The first marks its option and asks; the
    // next finds it at listed[marked] and picks it.
    if (named?.isTyped && table.scope === 'driver') {
      if (hasRowFor(table, text, drivers)) return setMessage(t('control.myData.add.already', { name: text }));
      // The next press finds it marked.
      setMarked(listed.indexOf(named));
      return setMessage(t('control.myData.add.confirmId', { id: named.key }));
    }
    if (named) return pick(named);
    // There are options but namedOption settled on none, so the text fits more than one.
    if (listed.length > 0) setMessage(t('control.myData.add.several'));
    else if (hasRowFor(table, text, drivers)) setMessage(t('control.myData.add.already', { name: text }));
    else if (table.scope === 'driver') setMessage(t('control.myData.add.notFound', { name: text }));
    else setMessage(t('control.myData.editor.rowError', { input: scopeText(table.scope, 'inputInline', t) }));
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (step) {
      event.preventDefault();
      const count = rowOptions(table, query, { cars, drivers }, t).length;
      setOpen(true);
      // With 3 options and nothing marked, Up marks 2, the last, instead of passing -2 to wrap.
      if (count > 0) setMarked(marked < 0 && step < 0 ? count - 1 : wrap(marked + step, count));
    } else if (event.key === 'Enter') {
      event.preventDefault();
      submit();
    } else if (event.key === 'Escape' && (isListed || query !== '')) {
      // The first Escape closes the list and keeps the text, the next clears the text. With
      // neither left, the key goes on to whatever lies around the field.
      event.stopPropagation();
      if (!isListed) setQuery('');
      setOpen(false);
      setMarked(-1);
    }
  };
  const words = `control.myData.add.${table.scope}`;
  return (
    <>
      <span ref={box} className="mydata-add">
        <TextField
          ref={input}
          role="combobox"
          wide
          label={t(`${words}.label`)}
          placeholder={
            isFull ? t('control.myData.add.full', { max: customDataLimits.rows }) : t(`${words}.placeholder`)
          }
          aria-expanded={isListed}
          aria-controls={isListed ? `${id}-list` : undefined}
          aria-activedescendant={isListed && options[marked] ? `${id}-${marked}` : undefined}
          aria-autocomplete="list"
          autoComplete="off"
          spellCheck={false}
          icon="user-plus"
          disabled={isFull}
          value={query}
          onChange={type}
          onFocus={() => setOpen(true)}
          onBlur={() => {
            // The button prevents the default of its pointer press, so clicking it doesn't blur
            // the field and the mark is still there for submit.
            setOpen(false);
            setMarked(-1);
          }}
          onKeyDown={onKeyDown}
        />
        {isListed && box.current && (
          <ComboList
            id={id}
            label={t(`${words}.label`)}
            anchor={box.current}
            placement="top-start"
            options={options.map((option) => ({ ...option, value: option.key }))}
            marked={marked}
            onMark={setMarked}
            onPick={pick}
            onClose={() => setOpen(false)}
          />
        )}
      </span>
      <Button disabled={isFull} onPointerDown={(event) => event.preventDefault()} onClick={submit}>
        {t('control.myData.add.button')}
      </Button>
      {roster.length > 0 && (
        <Button kind="quiet" icon="users" disabled={isFull} onClick={() => add(roster.map(String))}>
          {t('control.myData.addRoster', { n: roster.length })}
        </Button>
      )}
      {message && <Message>{message}</Message>}
    </>
  );
}

/*
 * Lets an operator bind a part of a graphic to a live value. The chosen subject yields rows, the
 * search narrows them and adds matches from other subjects, and each row is shown with a sample of
 * its present value. A pick, by mouse or keyboard, goes through one function that completes the
 * binding with format, fallback and range before the caller gets it. The subject and its
 * parameters live in useSubject, and only the query is held here. PreviewValues has to wrap the
 * choice because the samples are read inside it.
 */
import { type KeyboardEvent, useEffect, useRef, useState } from 'react';
import type { ProgressRange, TextFallback } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { usualForm, type ValueForm } from '#common/domain/data/formats.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { useTables } from '../data/customData.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { fieldRange } from './fieldRange.ts';
import { useKnownClasses, withKnownClass } from './knownClasses.ts';
import { limitNote } from './limitNote.ts';
import { SourceLine } from './SourceLine.tsx';
import { SubjectParams } from './SubjectParams.tsx';
import { type Sample, sampleOf, useSampleContext } from './samples.ts';
import { subjectEntry, subjectTopics } from './subjectCatalogue.ts';
import { subjectOfBinding } from './subjects.ts';
import { tableFieldPoints } from './tableFields.ts';
import { useSubject } from './useSubject.ts';
import { useTriggers } from './useTriggers.ts';
import { ValueLine } from './ValueLine.tsx';
import { pointName, subjectName } from './valueNames.ts';
import {
  type BindingKind,
  chosenTrigger,
  isSameBinding,
  rowsElsewhere,
  rowsOfSubject,
  searchRows,
  subjectsToChoose,
  usualRows,
  type ValueRow,
} from './valueRows.ts';
import './values.css';

/** Always complete: whoever gets it needs to ask nothing more. */
export interface PickedValue extends ValueForm {
  readonly binding: DataBinding;
  /** Where there may be no value. */
  readonly fallback?: TextFallback;
  /** What a progress bar spans. */
  readonly range?: ProgressRange;
}

export interface BindingProps {
  /** What the value is for. */
  label: string;
  /**
   * Undefined while nothing is bound yet; no row is then marked as selected unless isSameBinding
   * says so.
   */
  binding: DataBinding | undefined;
  onPick: (picked: PickedValue) => void;
  /**
   * Taken as 'text' when left out. Only 'number' makes a pick look for a range.
   */
  kind?: BindingKind;
  /** In whose row the value is shown. */
  list?: ListSource | undefined;
}

/** Chooses a live value: first whose, then which, with what each of them is now. */
export function BindingPanel(props: BindingProps) {
  return (
    <PreviewValues>
      <Choice {...props} />
    </PreviewValues>
  );
}

/**
 * Separate from BindingPanel so that its hooks run below PreviewValues and not beside it.
 */
function Choice({ label, binding, onPick, kind = 'text', list }: BindingProps) {
  const t = useTranslate();
  const tables = useTables();
  const triggers = useTriggers();
  const { classes } = useKnownClasses();
  // What the rows and subjects can be drawn from. The same object goes to each function that
  // builds them, so the list, the search and the choice of subjects agree.
  const offer = { kind, list, triggers, fields: tableFieldPoints(tables) };
  const { subject, before, choose, keep } = useSubject(binding, list);
  const [query, setQuery] = useState('');

  const nameOf = (point: DataPoint) => pointName(point, tables, t);
  const all = rowsOfSubject(subject, before, offer);
  // Spaces alone don't count as a search, so the usual rows stay.
  const isSearched = query.trim() !== '';
  const note = limitNote(query, t);
  /** What the simulator doesn't tell may still stand in a table. */
  const search = (values: readonly ValueRow[]) =>
    searchRows(
      note ? values.filter(({ point }) => parseCustomFieldKey(point.key)) : values,
      query,
      nameOf,
      t,
    );
  // Without a search only the usual rows are listed, and the present binding is passed along with
  // them. With one, all rows of the subject are searched; if the query has a limit note, just the
  // fields from tables remain as candidates.
  const rows = isSearched ? search(all) : usualRows(all, binding);
  // Other subjects are looked through only during a search, and their matches come after those of
  // the chosen subject.
  const others = isSearched ? search(rowsElsewhere(subject, offer)) : [];

  // Matches from elsewhere need the topics of their own subjects, or they would have no data to
  // take a sample from.
  const elsewhere = others.flatMap((row) => subjectTopics(subjectOfBinding(row.binding)));
  const context = useSampleContext([...subjectTopics(subject), 'customData', ...elsewhere], list);
  const sample = (row: ValueRow) => sampleOf(row.binding, row.point, context, t);
  // Works out the value at the moment of the pick, since the range may depend on it. Fallback and
  // range are left out altogether when they don't apply, instead of being passed as undefined. A
  // nullable field such as the gap ahead thus gets '—', while a count of laps gets none.
  const pick = ({ point, binding }: ValueRow) => {
    const { value } = sampleOf(binding, point, context, t);
    const range = kind === 'number' ? fieldRange(point, value, context) : undefined;
    // useSubject learns of the pick before the caller does.
    keep(binding);
    onPick({
      binding,
      ...usualForm(point),
      ...(point.nullable && { fallback: '—' }),
      ...(range && { range }),
    });
  };

  // Sits on the element around the field and hears its keys as they bubble up. The arrow down
  // leads into the list, and Enter takes the first match without leaving the field.
  const onSearchKey = (event: KeyboardEvent<HTMLDivElement>) => {
    // Keys from anything but the input keep their usual effect; otherwise Enter on a button in
    // here would pick a value.
    if (!(event.target instanceof HTMLInputElement)) return;
    // Rows of the chosen subject come first, so a match from elsewhere is taken only if there are
    // none. Undefined when nothing was found, and Enter then does nothing.
    const [best] = [...rows, ...others];
    if (event.key === 'ArrowDown') {
      event.preventDefault();
      // The list is not inside this element but beside it, so the search starts from the parent.
      // Its first option gets the focus, even if another one is selected.
      event.currentTarget.parentElement?.querySelector<HTMLElement>('[role=option]')?.focus();
    } else if (event.key === 'Enter' && isSearched && best) {
      event.preventDefault();
      pick(best);
    }
  };

  // A row from another subject also gets that subject's name as a note, since the same field name
  // can occur under several subjects.
  const listed = (row: ValueRow, isOwn: boolean): ListedValue => ({
    row,
    name: nameOf(row.point),
    ...(!isOwn && { note: subjectName(subjectOfBinding(row.binding), t) }),
    sample: sample(row),
    selected: isSameBinding(row.binding, binding),
  });
  return (
    <section className="val-panel" aria-label={label}>
      {kind === 'number' && <p>{t('control.builder.data.progressRange')}</p>}
      <div>
        <Line label={t('control.builder.data.source')} size="s">
          <Select
            value={subject}
            options={subjectsToChoose(subject, offer).map(({ id, group }) => ({
              value: id,
              label: subjectName(id, t),
              group: t(`control.builder.subjects.${group}`),
            }))}
            onChange={(id) =>
              choose(id, { ...before, selector: withKnownClass(id, before.selector ?? {}, classes) })
            }
          />
        </Line>
        <SubjectParams
          subject={subject}
          params={before.selector ?? {}}
          onChange={(change) => choose(subject, { ...before, selector: { ...before.selector, ...change } })}
        />
        {subjectEntry(subject).params.includes('trigger') && (
          <Line label={t('control.builder.bind.triggerId')} size="s">
            <Select
              value={chosenTrigger(before.trigger, offer)?.id ?? ''}
              options={triggers.map(({ id }) => ({ value: id, label: triggerName(id) }))}
              onChange={(trigger) => choose(subject, { ...before, trigger })}
            />
          </Line>
        )}
      </div>
      <SourceLine isOwnData={subject === 'league'} inRow={list !== undefined} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it hears the keys of the field in it. */}
      <div onKeyDown={onSearchKey}>
        <SearchField label={t('control.builder.bind.searchPh')} value={query} onChange={setQuery} wide />
      </div>
      {!isSearched && subject !== 'league' && offer.fields.length > 0 && (
        <p>{t('control.myData.pickerHelp')}</p>
      )}
      {rows.length + others.length > 0 ? (
        <ValueList
          // Another subject begins at its chosen value.
          key={subject}
          label={label}
          values={[...rows.map((row) => listed(row, true)), ...others.map((row) => listed(row, false))]}
          onPick={pick}
        />
      ) : (
        <Empty
          fact={isSearched ? (note ?? t('control.builder.bind.noMatch')) : t('control.builder.bind.none')}
          action={
            isSearched && (
              <Button size="s" onClick={() => setQuery('')}>
                {t('control.builder.bind.clearSearch')}
              </Button>
            )
          }
        />
      )}
    </section>
  );
}

interface ListedValue {
  readonly row: ValueRow;
  readonly name: string;
  /**
   * Set only for rows from outside the chosen subject.
   */
  readonly note?: string;
  readonly sample: Sample;
  readonly selected: boolean;
}

interface ListProps {
  label: string;
  values: readonly ListedValue[];
  onPick: (row: ValueRow) => void;
}

function ValueList({ label, values, onPick }: ListProps) {
  const list = useRef<HTMLDivElement>(null);
  // Runs on mounting alone, so the list doesn't jump while values change or the operator scrolls.
  // The key at the caller mounts it anew for each subject, which makes this run again.
  useEffect(() => {
    const chosen = list.current?.querySelector<HTMLElement>('.sel');
    // Puts the top of the chosen row in the middle: at offset 400 in a list 200 high it scrolls to
    // 300. Near the start the result is negative, and the browser takes it as 0.
    if (list.current && chosen) list.current.scrollTop = chosen.offsetTop - list.current.clientHeight / 2;
  }, []);
  // The options are real buttons, so Enter and Space press them without code of their own; the
  // arrow keys come from useArrowKeys. The class 'sel' is more than a style, as the effect above
  // finds the chosen row by it.
  return (
    <div ref={list} role="listbox" aria-label={label} className="val-list" {...useArrowKeys(list, 'column')}>
      {values.map(({ row, name, note, sample, selected }) => (
        <button
          key={`${row.binding.scope} ${row.point.key}`}
          type="button"
          role="option"
          aria-selected={selected}
          aria-label={`${name} ${sample.text}`}
          className={`ui-row ${selected ? 'sel' : ''}`}
          onClick={() => onPick(row)}
        >
          <ValueLine name={name} note={note} sample={sample} />
        </button>
      ))}
    </div>
  );
}

/*
 * Lists live and league values with their present samples, and lets each be shown by the selected
 * element or added as a new one. The chosen subject and the list around the selection determine
 * the entries, which are then narrowed by level or search, grouped, and drawn as rows. `useWho`
 * ties the choice of subject to the selection, `useFirst` keeps an earlier draft for the
 * suggestions, and `useOpenGroups` remembers which groups are open. Edits go through the builder,
 * and the selection they leave behind feeds the next render.
 */
import { type ReactNode, useRef, useState } from 'react';
import type { DataBinding } from '#common/domain/data/binding.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import type { DataPoint } from '#common/domain/data/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { useTables } from '../data/customData.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { returnToCanvas } from '../graphic/canvasRegion.ts';
import { useAddElements } from '../graphic/useAddElements.ts';
import { useListOfRow, useSelected } from '../graphic/useSelected.ts';
import { PreviewValues } from '../preview/race/PreviewValues.tsx';
import { fieldRange } from '../values/fieldRange.ts';
import { limitNote } from '../values/limitNote.ts';
import { SourceLine } from '../values/SourceLine.tsx';
import { type Sample, sampleOf, useSampleContext } from '../values/samples.ts';
import { subjectTopics } from '../values/subjectCatalogue.ts';
import { type CarParams, type SubjectId, selectorForSubject } from '../values/subjects.ts';
import { tableFieldPoints } from '../values/tableFields.ts';
import { pointName } from '../values/valueNames.ts';
import { isSameBinding, searchRows } from '../values/valueRows.ts';
import {
  type CatalogueEntry,
  type EntryGroup,
  grouped,
  isCarLevel,
  leagueEntries,
  liveCatalogueEntries,
  suggestedEntries,
} from './catalogue.ts';
import { EntryRow } from './EntryRow.tsx';
import { elementForEntry, frameForValue, showField, takes } from './fieldEdits.ts';
import { Group } from './Group.tsx';
import { WhoChooser } from './WhoChooser.tsx';
import { type WhoChoice, whoFromBinding } from './who.ts';
import './elementTexts.ts';

/** All live values, to be shown by the selected element or to become elements of their own. */
export function DataCatalogue() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.studio.frame.data.live')}>
      <PreviewValues>
        <Catalogue />
      </PreviewValues>
    </PanelSection>
  );
}

/**
 * Rendered beneath `PreviewValues`, so the hooks here run inside it.
 */
function Catalogue() {
  const t = useTranslate();
  const builder = useBuilder();
  const add = useAddElements();
  const tables = useTables();
  const list = useListOfRow();
  const listId = useGraphic((_, { selection }) => selection.listId);
  const draft = useGraphic((doc) => doc);
  const [element, ...others] = useSelected().elements;
  // With several elements selected there is no target: values can be added but not put to use.
  const target = others.length === 0 ? element : undefined;
  const current = target && 'binding' in target ? target.binding : undefined;
  // The first argument identifies the selection the choice belongs to. Its format must match the
  // string given to `keepFor` below, or the choice is dropped after an addition.
  const { who, params, choose, keepFor } = useWho(`${target?.id} ${listId}`, current, list);
  const [query, setQuery] = useState('');

  const car = selectorForSubject(who, params);
  const live = liveCatalogueEntries({ car, list });
  const league = leagueEntries(tableFieldPoints(tables), list);
  // The draft as it stood when this graphic, list and subject came up. Edits made since do not
  // alter it, so `suggestedEntries` gets both the earlier and the current state. `params` is an
  // object, hence compared by its JSON text.
  const before = useFirst(draft, `${draft.id} ${listId} ${who} ${JSON.stringify(params)}`);
  const isSearched = query.trim() !== '';
  const nameOf = (point: DataPoint) => pointName(point, tables, t);
  // For the session subject this passes values that are not about a car; for any other subject,
  // those that are.
  const ofLevel = ({ point }: CatalogueEntry) => isCarLevel(point) === (who !== 'session');
  // The order matters: suggestions come first, then league values, then the rest.
  const usual = [...suggestedEntries(live, draft, before, { car, list, listId }), ...league, ...live];
  // A search goes through league and live entries regardless of level or audience, so it can reach
  // values that are otherwise left out. Without a search, an entry must fit the level, and one
  // with an `audience` is dropped unless it belongs to the league group.
  const found = isSearched
    ? new Set(searchRows([...league, ...live], query, nameOf, t))
    : new Set(usual.filter((entry) => ofLevel(entry) && (entry.group === 'league' || !entry.point.audience)));
  // The set compares entries by identity, so a suggested entry stays only if that very object is
  // among those found.
  const groups = grouped(usual.filter((entry) => found.has(entry)));
  const { isOpen, toggle } = useOpenGroups(groups, current);

  const topics = [who, 'session', 'championship', 'focusedTelemetry', 'director'] as const;
  // One context serves all rows, covering the chosen subject as well as the shared topics and
  // custom tables.
  const context = useSampleContext([...topics.flatMap(subjectTopics), 'customData'], list);
  // Chooses the hint and whether adding is the usual action in the rows. Colour values are not
  // counted, yet a row still asks `takes` for its own value, so one may offer use although this is
  // false.
  const canTake =
    target !== undefined && live.some(({ point }) => !point.colorValued && takes(target, point));
  // The sample's current value goes into `fieldRange`, so the edit carries a range that suits what
  // is shown at the moment of the press.
  const show = (entry: CatalogueEntry, { value }: Sample) =>
    builder.change(showField(entry, fieldRange(entry.point, value, context)));
  const note = limitNote(query, t);

  return (
    <div className="el-catalogue">
      <WhoChooser who={who} params={params} inRow={listId !== undefined} onChange={choose} />
      <SearchField
        label={t('control.studio.data.search')}
        value={query}
        onChange={setQuery}
        wide
        picks={groups.length > 0}
        onPicked={returnToCanvas}
      />
      <SourceLine inRow={list !== undefined} />
      <p className="ui-section-hint">
        {t(
          canTake
            ? 'control.studio.data.catalogueUseHint'
            : listId
              ? 'control.studio.data.catalogueRowHint'
              : 'control.studio.data.catalogueHint',
        )}
      </p>
      {note && <p className="ui-section-hint">{note}</p>}
      {groups.map(([group, entries]) => (
        <Group
          key={group}
          title={t(`control.studio.data.group.${groupName(group, list)}`)}
          count={entries.length}
          open={isSearched || isOpen(group)}
          onToggle={() => toggle(group)}
        >
          <Entries>
            {entries.map((entry) => {
              const sample = sampleOf(entry.binding, entry.point, context, t);
              return (
                <EntryRow
                  key={`${entry.point.scope} ${entry.point.key}`}
                  entry={entry}
                  name={nameOf(entry.point)}
                  sample={sample}
                  inUse={isSameBinding(entry.binding, current)}
                  onUse={target && takes(target, entry.point) ? () => show(entry, sample) : undefined}
                  isAddUsual={!canTake}
                  onAdd={(at) => {
                    const frame = frameForValue(entry.point);
                    const made = elementForEntry(entry, frame, listId !== undefined);
                    // A refused addition ends here, leaving the choice of subject as it was.
                    if (!add([made], at && { at })) return;
                    // Whoever adds several values goes on in the same list.
                    const { selection } = builder.get();
                    // The addition may have changed the selection, which would make `useWho` start
                    // afresh from the new element's binding. Moving the choice to the new key
                    // prevents that. The selection is read from the builder because the values of
                    // this render are from before the addition. For a new element `a` outside a
                    // list the key is "a undefined".
                    keepFor(`${selection.ids[0]} ${selection.listId}`);
                  }}
                />
              );
            })}
          </Entries>
        </Group>
      ))}
      {groups.length === 0 && (
        <Empty
          icon="search"
          fact={t('control.studio.data.noMatch')}
          action={
            <Button size="s" onClick={() => setQuery('')}>
              {t('control.panelState.clearSearch')}
            </Button>
          }
        />
      )}
      {!isSearched && league.length === 0 && (
        <p className="ui-section-hint">{t('control.studio.data.leagueEmpty')}</p>
      )}
    </div>
  );
}

/** What it was when the key came to be. */
function useFirst<V>(value: V, key: string): V {
  // Later values under the same key are ignored: with key k, first A and then B, it goes on
  // returning A until the key changes.
  const [known, setKnown] = useState({ key, value });
  if (known.key === key) return known.value;
  // Setting state while rendering makes React render again at once. The key test above ends this
  // after one round, and the new value is returned directly so this pass is not stale either.
  setKnown({ key, value });
  return value;
}

/** One stop of the Tab key; arrows go through its keys. */
function Entries({ children }: { children: ReactNode }) {
  const list = useRef<HTMLDivElement>(null);
  return (
    <div ref={list} className="el-entries" {...useArrowKeys(list)}>
      {children}
    </div>
  );
}

/** The entries of a list are named by what it lists: laps, stints, pit stops. */
const groupName = (group: EntryGroup, list: ListSource | undefined) =>
  group === 'item' && list ? `item.${list.type}` : group;

interface Choice extends WhoChoice {
  /** What the choice began with. */
  readonly of: string;
}

/** Whose values are listed: those of the selected element's car, until the operator chooses another. */
function useWho(of: string, binding: DataBinding | undefined, list: ListSource | undefined) {
  // The initial function runs on the first render alone; later changes of selection are handled
  // below.
  const [known, setChoice] = useState<Choice>(() => ({ of, ...whoFromBinding(binding, list !== undefined) }));
  let choice = known;
  // A different selection discards the choice and derives one from the new binding. The local
  // variable carries it through this render, while the state keeps it for the next.
  if (known.of !== of) {
    choice = { of, ...whoFromBinding(binding, list !== undefined) };
    setChoice(choice);
  }
  return {
    ...choice,
    // Stays with the current selection, so the operator's choice lasts until `of` changes.
    choose: (who: SubjectId, params: CarParams) => setChoice({ of, who, params }),
    // Keeps subject and parameters but assigns them to another selection, in advance of the render
    // that will pass that key.
    keepFor: (next: string) => setChoice({ ...choice, of: next }),
  };
}

/** At first what is suggested and what is in use; from the first press on what the operator has opened. */
function useOpenGroups(
  groups: readonly (readonly [EntryGroup, readonly CatalogueEntry[]])[],
  current: DataBinding | undefined,
) {
  // Null means that no group has been pressed yet, which differs from an empty set, where the
  // operator has closed everything.
  const [opened, setOpened] = useState<ReadonlySet<EntryGroup> | null>(null);
  // Besides the three fixed groups, this opens the first group that holds the value in use. If it
  // occurs in two groups, the second stays closed; the suggested group is skipped, being open
  // anyway.
  const usual: ReadonlySet<EntryGroup> = new Set([
    ...(['suggested', 'league', 'item'] as const),
    ...groups
      .flatMap(([group, entries]) =>
        group !== 'suggested' && entries.some(({ binding }) => isSameBinding(binding, current))
          ? [group]
          : [],
      )
      .slice(0, 1),
  ]);
  const open = opened ?? usual;
  return {
    isOpen: (group: EntryGroup) => open.has(group),
    toggle(group: EntryGroup) {
      // Starts from what is open now, so the first press keeps the usual groups and changes just
      // the one pressed. From then on a new selection no longer opens the group of its value.
      const next = new Set(open);
      if (!next.delete(group)) next.add(group);
      setOpened(next);
    },
  };
}

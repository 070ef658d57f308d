/*
 * Chooses which source feeds the selected repeater and how many rows it shows. Picking another
 * kind builds a fresh source with `newSource`, while the fields for the current kind hand over a
 * whole changed source; both go through the same `change`, which applies `setSource` with the
 * current tables. The order is offered only for standings, and the numbering panel follows below
 * with the same element. The one piece of local state remembers whether the last change of kind
 * also altered the row.
 */
import { useState } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { LIST_KINDS, type ListKind, listDef } from '#common/domain/data/lists.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select, type SelectOption } from '../../core/ui/Select.tsx';
import { useTables } from '../data/customData.ts';
import { activeElement } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { ClassPicker } from '../values/ClassPicker.tsx';
import { useKnownClasses } from '../values/knownClasses.ts';
import { useTriggers } from '../values/useTriggers.ts';
import { CustomListFields } from './CustomListFields.tsx';
import { ListNumbering } from './ListNumbering.tsx';
import { ListOrder } from './ListOrder.tsx';
import {
  carTriggers,
  customListFields,
  isStandings,
  newSource,
  rowsOf,
  setRows,
  setSource,
} from './listEdits.ts';
import { RecordListFields } from './RecordListFields.tsx';
import { TriggeredFields } from './TriggeredFields.tsx';
import './listTexts.ts';

/** What the selected list shows, how much of it, and in which order. */
export function ListSourcePicker() {
  const element = useSelectedElement('repeater');
  // The key makes React mount a new `Picker` for another list, so the note about an altered row
  // doesn't carry over to it.
  return element && <Picker key={element.id} element={element} />;
}

function Picker({ element }: { element: RepeaterElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const tables = useTables();
  const triggers = useTriggers();
  const { classes } = useKnownClasses();
  const [isRemapped, setRemapped] = useState(false);
  const { list } = element;
  // The result of `builder.change` is passed on because `choose` has to know whether the edit took
  // place.
  const change = (next: ListSource) => builder.change(setSource(next, tables), 'list');
  const choose = (kind: ListKind) => {
    const classIds = classes.map(({ classId }) => classId);
    // The present source goes along as `before`, next to the tables, triggers and classes a new
    // one may need. `newSource` may also return nothing, and then the list stays as it is.
    const next = newSource(kind, { tables, triggers, classIds, before: list });
    if (!next || !change(next)) return;
    // `element` is still the one from the last render, so the changed list is read from the
    // builder's draft. The rows are compared by reference: the note shows if the edit put another
    // row in place and goes away after a change of kind that kept it.
    const now = activeElement(builder.draft, builder.get().selection);
    setRemapped(now?.type === 'repeater' && now.row !== element.row);
  };
  return (
    <>
      <PanelSection className="li-section" title={t('control.builder.listShow.title')}>
        <Line label={t('control.builder.inspector.repeaterSource')} size="s">
          <Select value={list.type} options={useSources(element)} onChange={choose} />
        </Line>
        {isRemapped && (
          <p className="ui-section-hint" role="status">
            {t('control.builder.listShow.remapped')}
          </p>
        )}
        <SourceFields list={list} onList={change} />
        <RowCount element={element} />
        {isStandings(list) && <ListOrder element={element} />}
        <div className="li-keys">
          <Button size="s" icon="pencil" onClick={() => builder.select([], element.id)}>
            {t('control.builder.listShow.editRow')}
          </Button>
        </div>
        <p className="ui-section-hint">{t('control.builder.listShow.moreHint')}</p>
      </PanelSection>
      <ListNumbering element={element} />
    </>
  );
}

/** What can be said about the source. */
function SourceFields({ list, onList }: { list: ListSource; onList: (list: ListSource) => void }) {
  // The switch also narrows the type of `list` for each component. Kinds without a case fall to
  // `RecordListFields`, which renders nothing for those it has no fields for.
  switch (list.type) {
    case 'customData':
      return <CustomListFields list={list} onList={onList} />;
    case 'triggered':
      return <TriggeredFields list={list} onList={onList} />;
    case 'standingsByClass':
      return (
        <ClassPicker
          value={list.classId}
          onChange={(classId) => onList({ type: 'standingsByClass', classId })}
        />
      );
    default:
      return <RecordListFields list={list} onList={onList} />;
  }
}

/** Rows, or cars on either side of the one in the picture. */
function RowCount({ element }: { element: RepeaterElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { count, max } = rowsOf(element);
  // For this kind the number is labelled as cars on each side instead of rows; reading and writing
  // still go through `rowsOf` and `setRows`.
  const isAround = element.list.type === 'focusedNeighbours';
  return (
    <Line
      label={t(isAround ? 'control.builder.listShow.eachSide' : 'control.builder.listShow.howMany')}
      size="s"
    >
      <NumberField
        value={count}
        min={1}
        max={max}
        onCommit={(rows) => builder.change(setRows(rows), 'rows')}
      />
    </Line>
  );
}

/**
 * Pairs a heading with the test for its kinds. 'customData' is kept out of the cars because
 * `useSources` adds it by hand with its own label. The last test takes what the first two leave,
 * including a kind that has no definition.
 */
const groups: readonly (readonly [string, (kind: ListKind) => boolean])[] = [
  ['cars', (kind) => listDef(kind)?.rows === 'cars' && kind !== 'customData'],
  ['oneCar', (kind) => listDef(kind)?.ofCar === true],
  ['lists', (kind) => listDef(kind)?.rows !== 'cars' && !listDef(kind)?.ofCar],
];

function useSources({ groupBy }: RepeaterElement): SelectOption<ListKind>[] {
  const t = useTranslate();
  const hasField = customListFields(useTables()).length > 0;
  const hasTrigger = carTriggers(useTriggers()).length > 0;
  // Serves both as the ending of the label key and as the reason for being disabled. Grouping is
  // tested first: a grouped list gives 'NoGroup', hence the key `customDataNoGroup`, even if there
  // are no fields either. An empty ending means that the source can be chosen.
  const unable = groupBy ? 'NoGroup' : hasField ? '' : 'NoField';
  // Sources that can't be used are disabled, not removed, so the user still sees that they exist.
  // 'triggered' needs at least one trigger from `carTriggers`.
  return [
    ...groups.flatMap(([group, isIn]) =>
      LIST_KINDS.map(({ kind }) => kind)
        .filter(isIn)
        .map((kind) => ({
          value: kind,
          label: t(`control.builder.repeaterSource.${kind}`),
          group: t(`control.builder.listShow.group.${group}`),
          disabled: kind === 'triggered' && !hasTrigger,
        })),
    ),
    {
      value: 'customData',
      label: t(`control.builder.repeaterSource.customData${unable}`),
      group: t('control.builder.listShow.group.lists'),
      disabled: unable !== '',
    },
  ];
}

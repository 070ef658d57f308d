/*
 * Shows the entries of a championship as a table to type in, with keys below it to add a driver or
 * hand over a file. Edits made in the table reach the championship as functions given to
 * `editor.change`, each turning the current championship into the next one, so no copy of the
 * entries is kept here. Typed cells and pasted lines meet in `withTyped`, which writes the plain
 * fields first and changes driver ids at the end, because rows are found by their id. One
 * decision, whether there are classes, steers both the columns shown and the way pasted cells are
 * read.
 */
import { useMemo } from 'react';
import { classFinder, teamFinder } from '#common/league/points/entrants.ts';
import type { ChampionshipEntry, ChampionshipStore } from '#common/league/points/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { type Column, Table, type TypedText } from '../../core/ui/Table.tsx';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { freeEntryId, withEntry, withEntryId, withoutEntry } from './changes.ts';
import { pastedLines, spokenCells } from './pastedLines.ts';
import './championshipTexts.ts';

interface Props {
  championship: ChampionshipStore;
  editor: ChampionshipEditor;
  /**
   * Gets the first file picked; reading it is left to the parent.
   */
  onFile: (file: File) => void;
}

/** Who takes part: typed in, pasted from a sheet or taken from a file. */
export function EntriesBlock({ championship, editor, onFile }: Props) {
  const t = useTranslate();
  const { config, rounds } = championship;
  // Null stands for a championship without classes. It has them if points are given by class or if
  // a class is found for at least one entry; then the class column appears and pasted lines are
  // read with one more cell.
  const classOf = useMemo(() => {
    const known = classFinder(config, rounds);
    const hasClasses = config.points.scoreByClass || config.entries.some(({ custId }) => known(custId));
    return hasClasses ? known : null;
  }, [config, rounds]);
  // Memoised because `columns` depends on it: a new finder on each render would mean new columns
  // each time.
  const teamOf = useMemo(() => teamFinder(config, rounds), [config, rounds]);
  const columns = useMemo(() => entryColumns(t, editor, teamOf, classOf), [t, editor, teamOf, classOf]);
  const { entries } = championship.config;
  // The empty patch sets no field. The new row relies on `withEntry` making an entry for an id it
  // doesn't know yet, as pasted drivers do, too.
  const add = () => {
    const custId = freeEntryId(championship);
    editor.change((now) => withEntry(now, custId, {}));
  };
  return (
    <>
      {entries.length > 0 && (
        <div className="chp-scroll">
          <Table
            label={t('control.champ.panel.entries')}
            columns={columns}
            rows={entries}
            keyOf={({ custId }) => custId}
            nameOf={({ displayName, carNumber }) => displayName || `#${carNumber}`}
            movesAtOnce
            onType={(typed, rest) => {
              // Taken before the change and handed in, so the change gives the same ids even if it
              // is run more than once.
              const firstNew = freeEntryId(championship);
              editor.change((now) =>
                withTyped(now, typed, rest, firstNew, classOf ? fieldsWithClass : typedFields),
              );
            }}
          />
        </div>
      )}
      <div className="chp-bar">
        <Button icon="plus" onClick={add}>
          {t('control.champ.panel.entries.add')}
        </Button>
        <FileButton icon="file-import" accept=".csv,.txt,text/csv" onPick={([file]) => onFile(file)}>
          {t('control.champ.panel.entries.import')}
        </FileButton>
        <span className="chp-hint">{t('control.champ.panel.entries.hint')}</span>
      </div>
    </>
  );
}

/** In the order of the columns. */
const typedFields = ['car', 'driver', 'team', 'id'] as const;
/**
 * Goes with the class column between team and id. With the shorter list, a pasted class would be
 * taken for the id.
 */
const fieldsWithClass = ['car', 'driver', 'team', 'class', 'id'] as const;
/**
 * `id` has no patch: it is the key of an entry, and `withTyped` changes it in a step of its own.
 */
const patches: Readonly<Record<string, (text: string) => Partial<ChampionshipEntry>>> = {
  car: (carNumber) => ({ carNumber: carNumber.trim() }),
  driver: (displayName) => ({ displayName }),
  team: (team) => ({ team }),
  class: (carClass) => ({ carClass: carClass.trim() }),
};

/** Drivers of pasted lines that found no row get ids from `firstNew` down. */
function withTyped(
  championship: ChampionshipStore,
  typed: readonly TypedText<ChampionshipEntry>[],
  rest: readonly (readonly string[])[],
  firstNew: number,
  fields: readonly string[],
): ChampionshipStore {
  // Each typed cell becomes a line of its own. Three cells of one driver are three lines with the
  // same id, and their patches add up in `changed`.
  const known = typed.map(({ row, column, text }): Line => [row.custId, [[column, text]]]);
  // With `firstNew` at -3, the first pasted line gets -3 and the second -4. The column of the
  // first typed cell goes along; it is undefined if no cell met a row.
  const added = pastedLines(rest, fields, typed[0]?.column).map(
    (cells, index): Line => [firstNew - index, cells],
  );
  const lines = [...known, ...added];
  const spoken = spokenCells(lines.flatMap(([, cells]) => cells));
  let changed = championship;
  // A column without a patch, such as `id`, gives an empty one, so a pasted line that holds
  // nothing but an id still passes through `withEntry` before its id is changed.
  for (const [custId, cells] of lines)
    for (const cell of cells) changed = withEntry(changed, custId, patches[cell[0]]?.(spoken(cell)) ?? {});
  // Last: until then the drivers are found by their old ids.
  for (const [custId, cells] of lines) {
    const typedId = cells.find(([column]) => column === 'id');
    // The raw text counts here, not the spoken one. `Number` makes 0 of an emptied cell and NaN of
    // letters, and `withEntryId` receives just that.
    if (typedId) changed = withEntryId(changed, custId, Number(typedId[1].trim()));
  }
  return changed;
}

/**
 * Cells stay pairs of column and text until they are applied, so typed and pasted ones can be
 * handled alike.
 */
type Line = readonly [custId: number, cells: readonly (readonly [column: string, text: string])[]];

/** Without `classOf` the championship has no classes. */
function entryColumns(
  t: Translate,
  editor: ChampionshipEditor,
  teamOf: ReturnType<typeof teamFinder>,
  classOf: ReturnType<typeof classFinder> | null,
): Column<ChampionshipEntry>[] {
  return [
    { key: 'car', head: '#', look: 'chp-number', text: ({ carNumber }) => carNumber },
    {
      key: 'driver',
      head: t('control.champ.panel.col.driver'),
      look: 'name',
      text: ({ displayName }) => displayName,
    },
    { key: 'team', head: t('control.champ.panel.col.team'), text: ({ custId }) => teamOf(custId) },
    ...(classOf
      ? [
          {
            key: 'class',
            head: t('control.champ.panel.col.class'),
            // Looked up by id, as the team is, and not read from the entry: the finders are built
            // from the rounds, too.
            text: ({ custId }: ChampionshipEntry) => classOf(custId) ?? '',
          },
        ]
      : []),
    {
      key: 'id',
      head: t('control.champ.panel.col.id'),
      title: t('control.champ.panel.col.id.title'),
      look: 'chp-id',
      // Ids of zero and below are shown as an empty cell: -3 gives '', 4711 gives '4711'.
      text: ({ custId }) => (custId > 0 ? String(custId) : ''),
    },
    {
      key: 'excluded',
      head: t('control.champ.panel.col.out'),
      title: t('control.champ.panel.col.out.title'),
      align: 'c',
      // The default keeps the checkbox controlled for entries that carry no `excluded` at all.
      cell: ({ custId, displayName, excluded = false }) => (
        <label className="ui-check">
          <input
            type="checkbox"
            aria-label={`${displayName}: ${t('control.champ.panel.col.out.title')}`}
            checked={excluded}
            onChange={({ target: { checked } }) =>
              editor.change((now) => withEntry(now, custId, { excluded: checked }))
            }
          />
        </label>
      ),
    },
    {
      key: 'remove',
      head: '',
      align: 'c',
      cell: ({ custId, displayName, carNumber }) => (
        <Button
          kind="quiet"
          size="s"
          icon="x"
          label={t('control.champ.panel.removeRow.aria', { name: displayName || `#${carNumber}` })}
          onClick={() => editor.change((now) => withoutEntry(now, custId))}
        />
      ),
    },
  ];
}

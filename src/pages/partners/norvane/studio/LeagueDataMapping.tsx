/*
 * Lets the operator choose which league figures the driver's card carries, and under which label.
 * Cells come from the scene config and the custom tables from a live topic; each edit writes the
 * full `driverCard` list back through the setter. Inside the selects a cell travels as a
 * `source:key` string, which `optionOf` builds and `cellOf` takes apart again, so the two must
 * change together.
 */
import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import {
  MAX_LEAGUE_CELLS,
  MAX_LEAGUE_LABEL,
  type NorvaneLeagueCell,
} from '#common/domain/scene/norvane/leagueData.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Select, type SelectOption } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { leagueProfileKeys, leagueRecordKeys } from '../../../overlays/graphics/looks/leagueCells.ts';

/**
 * Shared empty lists, so that a missing value does not make a new array on each render.
 */
const noCells: readonly NorvaneLeagueCell[] = [];
const noTables: readonly CustomDataCollection[] = [];

/** Which figures of the league stand on the driver's card, in their order. */
export function LeagueDataMapping() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const cells = useSceneValue((config) => config.norvaneLeagueData?.driverCard) ?? noCells;
  const tables = useTopicPayload('customData')?.collections ?? noTables;
  const fields = driverFields(tables);
  // Only custom fields can go missing, as the profile and record keys are fixed in code. Such a
  // cell stays in the list and raises the warning below the rows.
  const isMissing = ({ source, key }: NorvaneLeagueCell) =>
    source === 'field' && !findCustomField({ scope: 'car', field: key }, tables);
  // Null takes the cell out and the later ones move up; an index just past the end appends. With
  // [A, B, C], `write(1, null)` gives [A, C] and `write(3, D)` gives [A, B, C, D].
  const write = (index: number, cell: NorvaneLeagueCell | null) =>
    setters.setNorvaneLeagueData({
      driverCard: [...cells.slice(0, index), ...(cell ? [cell] : []), ...cells.slice(index + 1)],
    });
  const used = new Set(cells.map(optionOf));
  // A figure already chosen in another row is disabled, which keeps duplicates out. The row's own
  // value stays enabled, although it is in `used` too.
  const option = (value: string, label: string, group: string, own: string): SelectOption => ({
    value,
    label,
    group,
    disabled: value !== own && used.has(value),
  });
  // The empty value leads back to null in `cellOf` and so removes the row's cell. The "-" entry is
  // a disabled line that says there are no fields. A saved field that is gone gets an entry of its
  // own, since the select would otherwise have no option for its value.
  const optionsFor = (cell: NorvaneLeagueCell | undefined): readonly SelectOption[] => {
    const own = cell ? optionOf(cell) : '';
    const groups = {
      profile: t('control.nv.league.group.profile'),
      record: t('control.nv.league.group.record'),
      field: t('control.nv.league.group.field'),
    };
    return [
      { value: '', label: t('control.nv.league.none') },
      ...Object.keys(leagueProfileKeys).map((key) =>
        option(`profile:${key}`, t(`control.nv.league.profile.${key}`), groups.profile, own),
      ),
      ...Object.keys(leagueRecordKeys).map((key) =>
        option(`record:${key}`, t(`control.nv.league.record.${key}`), groups.record, own),
      ),
      ...fields.map(({ key, label }) => option(`field:${key}`, label, groups.field, own)),
      ...(fields.length === 0
        ? [{ value: '-', label: t('control.nv.league.noFields'), group: groups.field, disabled: true }]
        : []),
      ...(cell && isMissing(cell) ? [option(own, t('control.nv.league.savedField'), groups.field, own)] : []),
    ];
  };
  // One empty row follows the filled ones for adding the next cell. Two cells give three rows if
  // the limit allows; at the limit the slice cuts the empty row off.
  const rows = [...cells, undefined].slice(0, MAX_LEAGUE_CELLS);
  return (
    <div className="nvst-league">
      <p className="form-note">{t('control.nv.league.note')}</p>
      {rows.map((cell, index) => (
        <Line key={index} label={t('control.nv.league.cell', { n: index + 1 })}>
          <Select
            value={cell ? optionOf(cell) : ''}
            options={optionsFor(cell)}
            onChange={(value) => write(index, cellOf(value))}
          />
          <TextField
            label={t('control.nv.league.label', { n: index + 1 })}
            value={cell?.label ?? ''}
            maxLength={MAX_LEAGUE_LABEL}
            disabled={!cell}
            placeholder={captionOf(cell, tables) || t('control.nv.league.label.ph')}
            onCommit={(label) => {
              // A label of nothing but spaces is stored as undefined, which brings the card's own
              // caption back as the placeholder.
              if (cell) write(index, { ...cell, label: label.trim() || undefined });
            }}
          />
        </Line>
      ))}
      {cells.some(isMissing) && (
        <p className="form-note warn" role="status">
          <Icon name="alert-triangle" /> {t('control.nv.league.missingField')}
        </p>
      )}
    </div>
  );
}

function optionOf({ source, key }: NorvaneLeagueCell): string {
  return `${source}:${key}`;
}

/**
 * Only the first colon separates, so "field:a:b" gives the source `field` and the key "a:b". Both
 * "" and "-" fail the source test and give null. The label starts undefined: one written for the
 * former figure would not fit the new one.
 */
function cellOf(value: string): NorvaneLeagueCell | null {
  const [source] = value.split(':', 1);
  if (source !== 'profile' && source !== 'record' && source !== 'field') return null;
  return { source, key: value.slice(source.length + 1), label: undefined };
}

/** Those that say something of a driver, in words. */
function driverFields(tables: readonly CustomDataCollection[]) {
  return tables.flatMap((table) =>
    table.fields.flatMap(({ id, type, name }) => {
      // Pictures and colours have no words to put in a cell.
      if (type === 'image' || type === 'color') return [];
      const key = customFieldKey({ type, collectionId: table.id, fieldId: id });
      // The same lookup as in `isMissing`, so a field offered here does not count as missing once
      // it is chosen.
      return findCustomField({ scope: 'car', field: key }, tables) ? [{ key, label: name }] : [];
    }),
  );
}

/** What the card says without a label of the operator's own. */
function captionOf(cell: NorvaneLeagueCell | undefined, tables: readonly CustomDataCollection[]): string {
  if (!cell) return '';
  const { source, key } = cell;
  if (source === 'field') {
    return findCustomField({ scope: 'car', field: key }, tables)?.field.name.toUpperCase() ?? '';
  }
  // Typed by plain string because a saved key need not be in the table; an unknown one ends as ""
  // and the caller falls back to its general placeholder.
  const captions: Readonly<Record<string, string>> =
    source === 'profile' ? leagueProfileKeys : leagueRecordKeys;
  return captions[key] ?? '';
}

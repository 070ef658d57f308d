/*
 * Chooses by what a list of cars is ordered: one of the places in `rowSorts`, a number from the
 * car points, or a numeric field of the custom tables. A place is stored in `sort`, anything else
 * as a row binding in `sortBy`, and `sortBy` wins while it is present. The options from the car
 * points are worked out once when the module loads, while custom fields are added on render
 * because the tables can change. Direction can be set only for a `sortBy` order.
 */
import { type RepeaterElement, rowSorts } from '#common/document/format/elements.ts';
import { carPoints } from '#common/domain/data/car.ts';
import { type DataPoint, isNumericValueType } from '#common/domain/data/types.ts';
import { car } from '#common/templates/kit/data.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select, type SelectOption } from '../../core/ui/Select.tsx';
import { useTables } from '../data/customData.ts';
import { useBuilder } from '../graphic/builder.ts';
import { pointName } from '../values/valueNames.ts';
import { customListFields, patchList } from './listEdits.ts';
import { withRacePlace } from './numberRows.ts';
import './listTexts.ts';

/** What towers are ordered by most; the others follow under their headings. */
const usual = [
  'gapToLeaderSec',
  'bestLapTimeSec',
  'lastLapTimeSec',
  'iRating',
  'pitStopCount',
  'incidentCount',
];

/**
 * The keys of `rowSorts` are left out because they head the options already; listing them again
 * would give two options with the same value.
 */
const offered: readonly DataPoint[] = carPoints.filter(
  (point: DataPoint) =>
    isNumericValueType(point.valueType) &&
    !point.hidden &&
    !point.retired &&
    point.audience !== 'advanced' &&
    !rowSorts.some((sort) => sort === point.key),
);
/**
 * Keeps the sequence of `usual`, not that of `carPoints`. A key that the filter above has removed
 * yields an empty array and so vanishes without leaving a gap.
 */
const numbers = usual.flatMap((key) => offered.find((point) => point.key === key) ?? []);
const others = offered.filter((point) => !numbers.includes(point));

const fixed = {
  position: 'control.builder.inspector.sortPosition',
  classPosition: 'control.builder.inspector.sortClassPosition',
  startPosition: 'control.builder.inspector.sortStartPosition',
} as const;

/** By what a list of cars is ordered: a place, or any number of the cars. */
export function ListOrder({ element }: { element: RepeaterElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const tables = useTables();
  const { sort = 'position', sortBy } = element;
  const option = (point: DataPoint, group: string): SelectOption => ({
    value: point.key,
    label: pointName(point, tables, t),
    group: t(group),
  });
  // The sequence here is the sequence in the menu: places without a heading, the usual numbers,
  // custom number fields, then the remaining points under the headings of their own groups.
  const known: SelectOption[] = [
    ...rowSorts.map((value) => ({ value, label: t(fixed[value]) })),
    ...numbers.map((point) => option(point, 'control.builder.listShow.orderNumbers')),
    ...customListFields(tables)
      .filter(({ type }) => type === 'number')
      .map(({ key, name }) => ({
        value: key,
        label: name,
        group: t('control.builder.listShow.orderLeague'),
      })),
    ...others.map((point) => option(point, `control.studio.data.group.${point.group}`)),
  ];
  const value = sortBy?.binding.field ?? sort;
  const isKnown = known.some((one) => one.value === value);
  // An order may name a field that is no longer offered, such as a custom field since deleted. It
  // is appended as an extra option, so the select still has an entry for the current value.
  const unknown = { value, label: t('control.builder.listShow.orderUnknown') };
  const choose = (key: string) => {
    const place = rowSorts.find((one) => one === key);
    const binding = { scope: 'car', selector: { type: 'row' }, field: key } as const;
    // Spreading the old `sortBy` keeps the direction: going from one number to another with 'desc'
    // stays 'desc'. If there was no `sortBy`, the spread adds nothing, and the missing direction
    // is shown as 'asc'.
    if (!place) return builder.change(patchList({ sortBy: { ...sortBy, binding } }));
    // Numbers of the order that goes would stand there for nothing.
    const row = withRacePlace(element.row, tables, car('row', place));
    // `sortBy` must be cleared along with setting `sort`, or it would go on winning over the
    // chosen place. The row belongs to the same patch, so order and numbers change together.
    return builder.change(patchList({ sort: place, sortBy: undefined, row }));
  };
  return (
    <>
      <Line label={t('control.builder.inspector.repeaterSort')} size="s">
        <Select value={value} options={isKnown ? known : [...known, unknown]} onChange={choose} />
      </Line>
      {sortBy && (
        <>
          <Line label={t('control.builder.listShow.orderDirection')} size="s">
            <Select
              value={sortBy.direction ?? 'asc'}
              options={[
                { value: 'asc', label: t('control.builder.listShow.orderLow') },
                { value: 'desc', label: t('control.builder.listShow.orderHigh') },
              ]}
              onChange={(direction) => builder.change(patchList({ sortBy: { ...sortBy, direction } }))}
            />
          </Line>
          <p className="ui-section-hint">{t('control.builder.listShow.orderHint')}</p>
        </>
      )}
    </>
  );
}

// Who can get a row, from what somebody types.

import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { isScopeKey } from '#common/document/data/scopeKeys.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { normaliseTeamName } from '#common/domain/league/text.ts';
import { matchesSearch, normalizeSearchText } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { normaliseCarNumber } from '#common/race/carNumber.ts';
import {
  type DriverSources,
  driverCandidates,
  driverNameLookup,
  nameColumnField,
} from '../../data/driverNames.ts';
import { type EntityCar, previewRows } from '../../data/previewRows.ts';

export interface RowOption {
  /** Of the row that it makes. */
  readonly key: string;
  readonly label: string;
  readonly detail?: string;
  /** What it is called in full: names, numbers and ids as they are compared. */
  readonly words: readonly string[];
  /** Just what was typed, which nobody knows: a slip of the finger would make a row that stays empty on air. */
  readonly isTyped?: true;
}

const MAX_LISTED = 50;

export function rowOptions(
  table: CustomDataCollection,
  query: string,
  known: { readonly cars: readonly EntityCar[]; readonly drivers: DriverSources },
  t: Translate,
): readonly RowOption[] {
  const options =
    table.scope === 'driver'
      ? driverOptions(table, query, known.drivers, t)
      : groupOptions(table, query, known.cars, t);
  return options.slice(0, MAX_LISTED);
}

function driverOptions(
  table: CustomDataCollection,
  query: string,
  drivers: DriverSources,
  t: Translate,
): readonly RowOption[] {
  const typed = query.trim();
  const wanted = normalizeSearchText(typed);
  const number = normaliseCarNumber(typed.replace(/^#/, ''));
  /** The best first; null for somebody else. */
  const rank = ({ custId, name, carNumber = '' }: ReturnType<typeof driverCandidates>[number]) => {
    if (typed === '') return 1;
    const own = normalizeSearchText(name);
    if (
      (wanted !== '' && own.startsWith(wanted)) ||
      (number !== '' && normaliseCarNumber(carNumber) === number)
    )
      return 0;
    if (wanted !== '' && own.includes(wanted)) return 1;
    return String(custId).startsWith(typed) ? 2 : null;
  };
  const found = driverCandidates(table, drivers)
    .map((driver) => ({ driver, rank: rank(driver) }))
    .filter((entry) => entry.rank !== null)
    .toSorted((a, b) => (a.rank ?? 0) - (b.rank ?? 0))
    .map(({ driver: { custId, name, carNumber } }) => ({
      key: String(custId),
      label: name,
      words: [normalizeSearchText(name), String(custId), numberWord(carNumber)],
      detail: [carNumber && `#${carNumber}`, String(custId)].filter(Boolean).join(' · '),
    }));
  const isNewId = /^\d+$/.test(typed) && isFree(table, typed) && !found.some(({ key }) => key === typed);
  return isNewId
    ? [{ key: typed, label: t('control.myData.add.byId', { id: typed }), words: [], isTyped: true }, ...found]
    : found;
}

function groupOptions(
  table: CustomDataCollection,
  query: string,
  cars: readonly EntityCar[],
  t: Translate,
): readonly RowOption[] {
  const typed = query.trim();
  const key = typedKey(table, typed);
  const found = previewRows(table.scope, cars)
    .filter((row) => !Object.hasOwn(table.rows, row.key))
    .filter(({ key: own, label }) => matchesSearch(typed, label) || own === key)
    .map(({ key: own, label, car }) => ({
      key: own,
      label,
      words: [own, label, ...(table.scope === 'class' ? [car.className] : [])].map(normalizeSearchText),
    }));
  if (typed === '' || !isFree(table, key) || found.some((option) => option.key === key)) return found;
  const word = table.scope === 'team' ? 'typedTeam' : 'typedClass';
  return [
    ...found,
    { key, label: t(`control.myData.add.${word}`, { name: typed }), words: [], isTyped: true },
  ];
}

function isFree({ scope, rows }: CustomDataCollection, key: string): boolean {
  return isScopeKey(scope, key) && !Object.hasOwn(rows, key);
}

function typedKey({ scope }: CustomDataCollection, typed: string): string {
  return scope === 'team' ? normaliseTeamName(typed) : typed;
}

/**
 * The option that the text means. Somebody who is known goes before what was typed, but for whole ids: those of others may
 * begin alike. Null when there is none, or several.
 */
export function namedOption(query: string, options: readonly RowOption[]): RowOption | null {
  const words = [normalizeSearchText(query), numberWord(query)];
  const known = options.filter(({ isTyped }) => !isTyped);
  const exact = known.filter((option) => option.words.some((word) => word !== '' && words.includes(word)));
  const typed = options.find(({ isTyped }) => isTyped);
  const isId = typed !== undefined && /^\d+$/.test(typed.key);
  const meant = exact.length > 0 ? exact : known.length > 0 && !isId ? known : typed ? [typed] : [];
  return meant.length === 1 ? (meant[0] ?? null) : null;
}

/** "#07" as it is compared. */
function numberWord(carNumber = ''): string {
  const number = normaliseCarNumber(carNumber.trim().replace(/^#/, ''));
  return number && `#${number}`;
}

/** Whether whom the text finds has a row already: by a part of the name or by the car number, as in the list. */
export function hasRowFor(table: CustomDataCollection, query: string, drivers: DriverSources): boolean {
  const typed = query.trim();
  if (Object.hasOwn(table.rows, typedKey(table, typed))) return true;
  if (table.scope !== 'driver') return false;
  const number = numberWord(typed);
  const hasRow = (custId: number) => Object.hasOwn(table.rows, custId);
  if (number && drivers.cars.some((car) => hasRow(car.custId) && numberWord(car.carNumber) === number))
    return true;
  const nameOf = driverNameLookup(drivers);
  const names = nameColumnField(table);
  const wanted = normalizeSearchText(typed);
  if (wanted === '') return false;
  return Object.entries(table.rows).some(([key, row]) =>
    [nameOf(Number(key)), names && row[names.id]].some(
      (name) => name && normalizeSearchText(String(name)).includes(wanted),
    ),
  );
}

/** With an empty row for each. A full table takes no more. */
export function withRows(
  table: CustomDataCollection,
  added: readonly string[],
): { readonly table: CustomDataCollection; readonly keys: readonly string[] } {
  const free = [...new Set(added)].filter((key) => !Object.hasOwn(table.rows, key));
  const keys = free.slice(0, Math.max(0, customDataLimits.rows - Object.keys(table.rows).length));
  const rows = Object.fromEntries(keys.map((key) => [key, {}]));
  return { table: { ...table, rows: { ...table.rows, ...rows } }, keys };
}

// Where the country of a flag comes from.
import type { DataBinding } from '#common/domain/data/binding.ts';
import { itemDataPointFor } from '#common/domain/data/items.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import type { CarSelector } from '#common/domain/data/selectors.ts';

/** "driver": as the simulator has it. "result": of the record in whose row the flag stands. */
const fields = {
  driver: { scope: 'car', field: 'country' },
  profile: { scope: 'car', field: 'profileNationality' },
  standings: { scope: 'championship', field: 'country' },
  result: { scope: 'item', field: 'country' },
} as const satisfies Readonly<Record<string, DataBinding>>;
export type FlagSource = keyof typeof fields;

const all = Object.keys(fields) as FlagSource[];

/** `list`: in whose row the flag stands. */
export const flagSources = (list: ListSource | undefined): readonly FlagSource[] =>
  all.filter((source) => source !== 'result' || (list && itemDataPointFor(list.type, fields.result.field)));

export const flagSourceOf = (binding: DataBinding | undefined): FlagSource =>
  all.find((source) => fields[source].scope === binding?.scope && fields[source].field === binding.field) ??
  'driver';

export const flagBinding = (source: FlagSource, car: CarSelector): DataBinding =>
  source === 'result' ? fields.result : { ...fields[source], selector: car };

import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NameFormat } from '#common/domain/scene/scalars.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sharedCodes } from '#common/race/driverCodes.ts';
import { everyDriver, formatDriverName } from '#common/race/driverNames.ts';
import { useTopic } from '../live/topicHooks.ts';
import { surnameInField } from './names.ts';
import { hasNamesakeIn, useNamesakes } from './useNamesakes.ts';

/** Three letters for a driver, which nobody else in the field has. Only who writes them has to ask. */
export function useDriverCode(isAsked = true): (driverName: string) => string {
  const shared = useTopic('standings', ({ cars }) => codesOf(cars), equal, isAsked) ?? none;
  return useCallback((name) => shared[name.trim()] ?? formatDriverName(name, 'surname3'), [shared]);
}

/** A driver as the operator wants names shown; surnames and codes tell him from the others in the field. */
export function useNameIn(format: NameFormat): (driverName: string) => string {
  const codeOf = useDriverCode(format === 'surname3');
  const hasNamesake = useNamesakes(format === 'surname');
  return useCallback(
    (name) => {
      if (format === 'surname3') return codeOf(name);
      return format === 'surname' ? surnameInField(name, hasNamesake) : formatDriverName(name, format);
    },
    [codeOf, hasNamesake, format],
  );
}

/** The same for what has the field at hand. */
export function nameIn(format: NameFormat, name: string, cars: readonly StandingsCar[] = []): string {
  if (format === 'surname') return surnameInField(name, () => hasNamesakeIn(cars, name));
  return (format === 'surname3' && codesOf(cars)[name.trim()]) || formatDriverName(name, format);
}

type Codes = Readonly<Record<string, string>>;
const none: Codes = {};

/** Team mates count: codes would change with each change of drivers. */
const codesOf = oncePer(
  (cars: readonly StandingsCar[]): Codes => Object.fromEntries(sharedCodes(everyDriver(cars))),
);

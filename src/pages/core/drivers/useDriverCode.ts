import equal from 'fast-deep-equal';
import { useCallback } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NameFormat } from '#common/domain/scene/scalars.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { sharedCodes } from '#common/race/driverCodes.ts';
import { everyDriver, formatDriverName } from '#common/race/driverNames.ts';
import { useTopic } from '../live/topicHooks.ts';

/** Three letters for a driver, which nobody else in the field has. Only who writes them has to ask. */
export function useDriverCode(isAsked = true): (driverName: string) => string {
  const shared = useTopic('standings', ({ cars }) => codesOf(cars), equal, isAsked) ?? none;
  return useCallback((name) => shared[name.trim()] ?? formatDriverName(name, 'surname3'), [shared]);
}

/** A driver as the operator wants names shown. */
export function useNameIn(format: NameFormat): (driverName: string) => string {
  const isCode = format === 'surname3';
  const codeOf = useDriverCode(isCode);
  return useCallback(
    (name) => (isCode ? codeOf(name) : formatDriverName(name, format)),
    [isCode, codeOf, format],
  );
}

/** The same for what has the field at hand. */
export function nameIn(format: NameFormat, name: string, cars: readonly StandingsCar[] = []): string {
  return (format === 'surname3' && codeAmong(cars, name)) || formatDriverName(name, format);
}

/** Undefined where nobody else in the field has the first three letters of the surname. */
export function codeAmong(cars: readonly StandingsCar[], name: string): string | undefined {
  return codesOf(cars)[name.trim()];
}

type Codes = Readonly<Record<string, string>>;
const none: Codes = {};

/** Team mates count: codes would change with each change of drivers. */
const codesOf = oncePer(
  (cars: readonly StandingsCar[]): Codes => Object.fromEntries(sharedCodes(everyDriver(cars))),
);

/*
 * Reduces live topics to the people in them, with the few fields that identify them. The selectors
 * build new arrays and objects at each run, so both subscriptions compare by content with isEqual;
 * by identity, every update would look like a change.
 */
import isEqual from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsPayload } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { rosterRows, useRosterCsv } from '../../../settings/roster/rosterCsv.ts';
import type { DriverSources } from '../../data/driverNames.ts';
import type { EntityCar } from '../../data/previewRows.ts';

/**
 * One shared array, so that memos depending on the cars don't see a new one at each render while
 * the topic has no value.
 */
const noCars: readonly EntityCar[] = [];

const entitiesOf = ({ cars }: StandingsPayload): readonly EntityCar[] =>
  cars.map(({ custId, driverName, carNumber, team, classId, className }) => ({
    custId,
    driverName,
    carNumber,
    team,
    classId,
    className,
  }));

/** Who takes part, without all that changes while they drive. */
export function useSessionCars(): readonly EntityCar[] {
  return useTopic('standings', entitiesOf, isEqual) ?? noCars;
}

/** Everybody whose name is known: from the session, the operator's own list and the championship. */
export function useDriverSources(cars: readonly EntityCar[]): DriverSources {
  const csv = useRosterCsv();
  const drivers = useTopic(
    'championship',
    ({ standings }) =>
      standings?.drivers.map(({ custId, displayName, carNumber }) => ({ custId, displayName, carNumber })),
    isEqual,
  );
  // If the operator's list names a custId twice, the later row wins in the Map.
  return useMemo(
    () => ({
      cars,
      roster: new Map(rosterRows(csv).map(({ custId, name }) => [custId, name])),
      championship: drivers ? { drivers } : null,
    }),
    [cars, csv, drivers],
  );
}

// The operator's own tables in previews: as they are edited, with their calculated fields, and with the league's drivers
// on the made-up field.
import { compileCollections } from '#common/document/calc/compileCollections.ts';
import { findCalculationSource, type RaceSources } from '#common/document/data/calculationSources.ts';
import type { CalculatedSnapshot, CustomDataCollection } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { computeCalculatedSnapshot } from '#common/document/engine/computeCalculatedSnapshot.ts';
import type { LapMemoryReader } from '#common/document/engine/subjects.ts';
import { calcLimits } from '#common/domain/calcLimits.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { applyPreviewRoster, type PreviewRoster } from '../../../core/live/previewRoster.ts';
import { raceOfTopics } from '../../data/raceOfTopics.ts';
import { storableTables } from '../../data/storableTables.ts';
import { type Race, thousandths } from './field.ts';

type Tables = readonly CustomDataCollection[];
/** Names of drivers by member id. */
type DriverNames = ReadonlyMap<number, string>;

interface SampleTables {
  readonly tables: Tables;
  readonly revision: number;
  /** The field is made up: the drivers, teams and classes of the tables take part in it. */
  readonly isMadeUp: boolean;
  /** The driver who takes the followed car. */
  readonly previewAs: number | null;
  readonly names: DriverNames;
}

/** By whom the league knows them. */
export function namesIn({ championship, leagueHistory }: Race): DriverNames {
  return new Map([
    ...(leagueHistory?.drivers ?? []).map(({ custId, name }) => [custId, name] as const),
    ...(championship?.standings?.drivers ?? []).map(
      ({ custId, displayName }) => [custId, displayName] as const,
    ),
  ]);
}

/** With the tables and what is worked out from them. `drivers`: how many cars have got a driver of the tables. */
export function withSampleTables(
  race: Race,
  { tables, revision, isMadeUp, previewAs, names }: SampleTables,
): { readonly race: Race; readonly drivers: number } {
  const field =
    isMadeUp && race.standings
      ? applyPreviewRoster(
          race.standings,
          race.session ?? null,
          race.director?.focusedCarIdx ?? null,
          rosterOfTables(tables, previewAs, names),
        )
      : null;
  const shown: Race = field
    ? { ...race, standings: field.standings, ...(field.session && { session: field.session }) }
    : race;
  return {
    race: {
      ...shown,
      customData: { collections: [...tables], revision },
      calculatedData: calculate(shown, tables, revision),
    },
    drivers: field?.drivers ?? 0,
  };
}

/** Whom the tables name. */
export function rosterOfTables(tables: Tables, focused: number | null, names: DriverNames): PreviewRoster {
  const keysOf = (scope: string) => [
    ...new Set(tables.flatMap((table) => (table.scope === scope ? Object.keys(table.rows) : []))),
  ];
  const drivers = keysOf('driver')
    .map(Number)
    .filter((custId) => Number.isSafeInteger(custId) && custId > 0)
    .map((custId) => ({ custId, name: names.get(custId) ?? '' }));
  return {
    drivers,
    teams: keysOf('team'),
    classes: keysOf('class').map(Number).filter(Number.isFinite),
    focused: drivers.some(({ custId }) => custId === focused) ? focused : null,
  };
}

/** Compiled once for each state of the tables; null while something is wrong with them. */
const planOf = oncePer((edited: Tables) => {
  // A cell that can't be read is empty for them.
  const { tables } = storableTables(edited, []);
  if (validateCollections(tables)) return null;
  const compiled = compileCollections(tables);
  return compiled.ok ? compiled.plan : null;
});

function calculate(race: Race, tables: Tables, revision: number): CalculatedSnapshot {
  const plan = planOf(tables);
  if (!plan) return { definitionRevision: revision, values: {} };
  const cars = race.standings?.cars ?? [];
  const sources = raceOfTopics(race);
  return computeCalculatedSnapshot({
    plan,
    revision,
    cars,
    race: sources,
    withSavedDrivers: true,
    lapMemory: sampleLapMemory(cars, sources),
  });
}

/** Seconds by which earlier laps differ from the last. */
const lapOffsets = [0.18, -0.12, 0.31, 0.07, -0.21, 0.42, 0.11, -0.05, 0.26, -0.16] as const;
const counting: ReadonlySet<string> = new Set([
  'driver.lapsCompleted',
  'driver.stintLap',
  'driver.lapsSincePit',
]);

/** What a driver's earlier laps would have said, for calculations that look back. The same at every look. */
export function sampleLapMemory(cars: readonly StandingsCar[], race: RaceSources): LapMemoryReader {
  return {
    read(custId, key, lapsBack) {
      if (!Number.isInteger(lapsBack) || lapsBack < 1 || lapsBack > calcLimits.memoryLaps) return null;
      const car = cars.find((one) => one.custId === custId);
      if (!car || !(lapsBack <= car.lapsCompleted)) return null;
      const source = findCalculationSource(key, 'driver');
      if (source?.scope !== 'driver' || source.output.type !== 'number') return null;
      const value = source.read({ ...race, car, custId });
      if (typeof value !== 'number' || !Number.isFinite(value)) return null;
      if (counting.has(key)) return Math.max(0, value - lapsBack);
      if (source.output.unit !== 'seconds') return value;
      const earlier = thousandths(
        value + (lapOffsets[(lapsBack - 1 + Math.abs(custId)) % lapOffsets.length] ?? 0),
      );
      return earlier > 0 ? earlier : value;
    },
  };
}

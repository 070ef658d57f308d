// A table that a league worked out itself. It goes on air as it is, so every field that a graphic reads is there.
import {
  bool,
  decimal,
  type Field,
  filledText,
  int,
  list,
  oneOf,
  optional,
  orNull,
  record,
  required,
  text,
  whenTrue,
} from '#common/domain/scene/section.ts';
import type {
  CupCarRow,
  DriverStandingsRow,
  StandingsStage,
  StandingsTable,
  TeamStandingsRow,
} from '#common/league/points/types.ts';

/**
 * The condition is applied to each part of a union, so `X[] | undefined` becomes `readonly X[] |
 * undefined`, and what is no array passes through as it is.
 */
type Listed<V> = V extends readonly (infer Item)[] ? readonly Item[] : V;
/** One field for each of the record, so that none is lost on the way. */
type FieldsOf<T> = { readonly [K in keyof T]-?: Field<Listed<T[K]>> };

/**
 * 2^53 - 1, the largest number up to which a double tells neighbouring integers apart.
 */
const MAX = Number.MAX_SAFE_INTEGER;
const MAX_ROWS = 1000;
const words = text(200);
const off = bool(false);
const points = decimal(0, -MAX, MAX);
const count = int(0, 0, MAX);
const custId = int(0, -MAX, MAX);

/**
 * Spread into the rows of drivers, teams and cup cars alike, so a change here reaches all three.
 */
const place = {
  rank: count,
  confirmedPoints: points,
  projectedPoints: points,
  confirmedRank: count,
  projectedRank: count,
  tied: whenTrue(),
};
const season = { wins: count, bestFinish: count, roundsCounted: count, droppedPoints: points };
/**
 * The annotation makes the compiler ask for a field for each key of the row type, optional ones
 * too, because `FieldsOf` strips the question mark. The keys out of the two spreads count towards
 * that.
 */
const driver: FieldsOf<DriverStandingsRow> = {
  ...place,
  ...season,
  custId: required(custId),
  displayName: words,
  carNumber: words,
  team: words,
  carClass: optional(filledText(200)),
  cup: optional(filledText(200)),
  country: optional(filledText(200)),
  stats: optional(
    record({ wins: optional(points), roundsCounted: optional(points), bestFinish: optional(points) }),
  ),
  standingsChange: optional(points),
  moverDelta: points,
  aboveCut: off,
  advancing: orNull(off),
  eliminated: off,
  classRank: optional(count),
  racePoints: optional(points),
  beforeRace: optional(
    record({ ...season, index: count, advancing: optional(orNull(off)), eliminated: optional(off) }),
  ),
};
const team: FieldsOf<TeamStandingsRow> = {
  ...place,
  teamKey: required(words),
  displayName: words,
  moverDelta: points,
};
const person = record({ custId, name: words });
const cupCar: FieldsOf<CupCarRow> = {
  ...place,
  carNumber: required(words),
  team: words,
  primary: person,
  coDrivers: list(person),
  rounds: list(points),
};

/**
 * Used twice in `table`: spread into it for the stage now, and as a record of its own for the
 * stage before the race.
 */
const stage: FieldsOf<StandingsStage> = {
  phase: oneOf(['regular', 'playoff', 'complete']),
  currentStage: orNull(count),
  currentStageLabel: orNull(words),
  cutLine: orNull(count),
};
const table = record({
  name: words,
  ...stage,
  projected: off,
  beforeRace: optional(record(stage)),
  drivers: list(record(driver), { max: MAX_ROWS }),
  teams: list(record(team), { max: MAX_ROWS }),
  cars: optional(
    record({
      name: words,
      rounds: list(record({ roundId: words, label: words })),
      rows: list(record(cupCar), { max: MAX_ROWS }),
    }),
  ),
});

/** Null for what is no table. */
export function readStandings(value: unknown): StandingsTable | null {
  // The cast is needed because `table` itself has no `FieldsOf` annotation. A key new to
  // `StandingsTable` is therefore not demanded by the compiler and has to be added to `table` by
  // hand.
  return (table.parse(value) as StandingsTable | undefined) ?? null;
}

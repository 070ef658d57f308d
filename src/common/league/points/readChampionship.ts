// Makes a championship of what a file or a page holds: what is missing or makes no sense is as in a new one.
import { defaultPointsRules } from '../../domain/league/points.ts';
import {
  bool,
  decimal,
  type Field,
  type Fields,
  field,
  int,
  list,
  map,
  oneOf,
  optional,
  orNull,
  type RecordField,
  record,
  required,
  text,
} from '../../domain/scene/section.ts';
import { isRecord } from '../../lib/isRecord.ts';
import type {
  ChampionshipConfig,
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  CloudSeasonLink,
  EnduranceCupRules,
  OutsideStats,
  PlayoffRules,
  PlayoffStage,
  PointsRules,
  RoundRow,
  TeamDeclaration,
} from './types.ts';

/** One field for each of the record, so that none is lost on the way. */
type FieldsOf<T> = { readonly [K in keyof T]-?: Field<T[K]> };

/**
 * The largest integer up to which a double holds every whole number exactly. The decimals below
 * borrow it as their bound, too.
 */
const MAX = Number.MAX_SAFE_INTEGER;
const words = text(1000);
const off = bool(false);
const count = int(0, 0, MAX);
const points = decimal(0, -MAX, MAX);
/** Negative for a driver without a simulator id. */
const custId = int(0, -MAX, MAX);
/** What is no number keeps its place in the list: all behind it would move up. */
const pointsByPlace = list(field(0, (value) => (Number.isFinite(value) ? (value as number) : 0)));

/** A record that may hold more than is known here: sheets and seasons keep notes of their own in it. */
function open<F extends Fields>(fields: F): RecordField<F> {
  // Spreading the known record keeps its other properties, such as the fallback, so that the
  // result still works wherever a record field is expected. Just parse is replaced.
  const known = record(fields);
  return {
    ...known,
    parse(value) {
      const parsed = known.parse(value);
      // When the known part could not be read there is nothing to add notes to, and the failure is
      // handed on as it is.
      if (!parsed || !isRecord(value)) return parsed;
      // Leaves out each key that has a field, so a known value that was refused cannot slip back
      // in unparsed. Object.hasOwn ignores inherited names: a key such as "toString" counts as a
      // note and is kept.
      const others = Object.entries(value).filter(([key]) => !Object.hasOwn(fields, key));
      return { ...Object.fromEntries(others), ...parsed };
    },
  };
}

/**
 * The spread of pointsByPlace keeps its way of reading and changes the fallback alone: a missing
 * list gets the default points, while [10, null, 4] reads as [10, 0, 4]. dnfPoints goes through
 * orNull because null and 0 are different settings there.
 */
const pointsRules: FieldsOf<PointsRules> = {
  positionPoints: { ...pointsByPlace, fallback: defaultPointsRules().positionPoints },
  tailPoints: points,
  polePoints: points,
  fastestLapPoints: points,
  mostLapsLedPoints: points,
  leadALapPoints: points,
  dnfPoints: orNull(points),
  dropWorst: count,
  tieBreak: list(oneOf(['wins', 'countback', 'bestFinish']), { fallback: defaultPointsRules().tieBreak }),
  dropExempt: optional(record({ bonuses: off, finalRound: off, dsqRounds: off })),
  scoreByClass: optional(off),
  qualifyingPoints: optional(pointsByPlace),
  minLapsPct: optional(points),
  minLapsNoBonuses: optional(off),
  fastestLapTopN: optional(count),
  bonusesNotForTeams: optional(list(oneOf(['pole', 'qualifying', 'fastestLap', 'mostLapsLed', 'leadALap']))),
  sharedTies: optional(off),
  dsqMovesUp: optional(off),
};

/**
 * A stage that lacks its counts gets one round and one driver who advances. A stored 0 lies within
 * the range and stays 0.
 */
const stage: FieldsOf<PlayoffStage> = {
  label: words,
  roundCount: int(1, 0, MAX),
  advanceCount: int(1, 0, MAX),
  resetToBase: bool(true),
};

/**
 * Stages are open as well as the rules around them, so notes at either level survive.
 */
const playoffRules: FieldsOf<PlayoffRules> = {
  enabled: off,
  cutoffAfterRound: count,
  playoffSize: count,
  seedBasePoints: points,
  seedBonusPerWin: points,
  winAdvances: off,
  stages: list(open(stage)),
};

/**
 * All of these are optional, so that a figure the file lacks stays absent. Filled in as 0, a
 * missing bestFinish would look like a finishing position.
 */
const stats: FieldsOf<OutsideStats> = {
  wins: optional(points),
  roundsCounted: optional(points),
  bestFinish: optional(points),
  poles: optional(points),
  podiums: optional(points),
  top5: optional(points),
  top10: optional(points),
  averageFinish: optional(points),
  incidents: optional(points),
};

/**
 * The id is required, as it is what ties an entry to the rows of the rounds. The other fields are
 * either optional or have a fallback, so an entry like { custId: 1 } is enough.
 */
const entry: FieldsOf<ChampionshipEntry> = {
  custId: required(custId),
  firstId: optional(custId),
  displayName: words,
  carNumber: words,
  displayCarNumber: optional(words),
  enteredIn: optional(words),
  corrected: optional(list(oneOf(['displayName', 'team']))),
  team: words,
  displayTeam: optional(words),
  carClass: optional(words),
  cup: optional(words),
  country: optional(words),
  stats: optional(open(stats)),
  standingsChange: optional(points),
  declaredPosition: optional(points),
  excluded: optional(off),
};

const team: FieldsOf<TeamDeclaration> = {
  teamKey: required(words),
  displayName: optional(words),
  countBestPerRound: optional(count),
  carNumbers: optional(list(words)),
};

const enduranceCup: FieldsOf<EnduranceCupRules> = {
  name: words,
  carNumbers: optional(list(words)),
  dropWorst: optional(count),
  drivers: optional(map(list(custId))),
  skipRounds: optional(map(list(words))),
};

/** The rest of it is for the season's own service to check. */
const cloudSeason: FieldsOf<Pick<CloudSeasonLink, 'mode' | 'leagueId' | 'seasonId'>> = {
  mode: words,
  leagueId: words,
  seasonId: words,
};

/**
 * The sheet is taken over as it stands as long as it is a record; its url and pollSec are not
 * looked at here. Extra keys of cloudSeason, such as liveSplit, pass through open in the same way.
 */
const config: FieldsOf<ChampionshipConfig> = {
  name: words,
  points: open(pointsRules),
  playoff: open(playoffRules),
  entries: list(open(entry)),
  teams: list(open(team)),
  teamAliases: map(words),
  teamsDeclaredOnly: optional(off),
  qualifyTop: optional(count),
  qualifiesFrom: optional(list(record({ championshipId: required(words), topN: count }))),
  enduranceCup: optional(open(enduranceCup)),
  cloudSeason: optional(open(cloudSeason)),
  sheet: optional(field({}, (value) => (isRecord(value) ? value : undefined))),
};

/**
 * A row without a usable custId cannot be credited to a driver, hence required. pointsOverride
 * keeps null apart from 0, and decimals such as 12.5 are allowed, as the points fields are not
 * whole numbers.
 */
const row: FieldsOf<RoundRow> = {
  custId: required(custId),
  team: words,
  carNumber: optional(words),
  carClass: optional(words),
  finishPos: count,
  classPos: count,
  startPos: count,
  lapsLed: count,
  laps: optional(points),
  bestLapSec: optional(points),
  heldPlace: optional(count),
  fastestLap: off,
  dnf: off,
  dsq: off,
  dns: optional(off),
  excluded: optional(off),
  pointsOverride: orNull(points),
  pointsDelta: optional(points),
  basePoints: optional(points),
  licencePoints: optional(points),
  licenceCarrier: optional(off),
  dsqInRound: optional(off),
  earlierWins: optional(count),
};

/**
 * Stages are numbered from 0, so playoffStage needs null for a round outside the playoff; a
 * fallback of 0 would move such a round into the first stage.
 */
const round: FieldsOf<ChampionshipRound> = {
  roundId: words,
  label: words,
  seasonRound: orNull(count),
  playoffStage: orNull(count),
  multiplier: optional(points),
  bonusesApply: optional(off),
  pointsOff: optional(off),
  finalRound: optional(off),
  endurance: optional(off),
  poleCustIds: optional(list(custId)),
  qualifyingPos: optional(list(record({ custId: required(custId), pos: count }))),
  recordedAt: words,
  rows: list(open(row)),
};

const championship = record({ config: open(config), rounds: list(open(round)) });

/** Undefined for what is no championship at all. */
export function readChampionship(value: unknown): ChampionshipStore | undefined {
  // The fields fill gaps by themselves, so without this check an unrelated object could come back
  // as a new championship. An empty config and an empty list of rounds both pass.
  if (!isRecord(value) || !isRecord(value.config) || !Array.isArray(value.rounds)) return undefined;
  return championship.parse(value);
}

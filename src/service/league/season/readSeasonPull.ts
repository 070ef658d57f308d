// Checks what the backend tells of a season. What is missing or broken is left out; the rest counts.
import {
  bool,
  decimal,
  type Field,
  field,
  filledText,
  int,
  list,
  oneOf,
  optional,
  orNull,
  record,
  required,
  text,
  type ValueOf,
} from '#common/domain/scene/section.ts';
import { readChampionship } from '#common/league/points/readChampionship.ts';
import type {
  ChampionshipConfig,
  ChampionshipEntry,
  ChampionshipRound,
  EnduranceCupRules,
  RoundRow,
  StandingsTable,
} from '#common/league/points/types.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import type { PointsTable, SeasonState } from './contracts.ts';
import { readStandings } from './readStandings.ts';

/**
 * Bounds numbers to the range in which whole numbers are exact.
 */
const MAX = Number.MAX_SAFE_INTEGER;
/**
 * For ids, which mean nothing when empty; name below may be empty.
 */
const id = filledText(200);
const name = text(200);
const off = bool(false);
const numberOrNull = orNull(decimal(0, -MAX, MAX));
const points = decimal(0, -MAX, MAX);
/** Anything but a filled text is none. */
const nameOrNull: Field<string | null> = field<string | null>(null, (value) => id.parse(value) ?? null);

const resultSet = record({ id: name, state: name, deleted: off });

/**
 * Only the id is required. The split has to be exactly the number 1 or 2: the text "1" gives null.
 */
const session = record({
  id: required(id),
  name,
  kind: oneOf(['race', 'practice', 'qualifying', 'heat', 'feature']),
  order: points,
  scored: off,
  pointsTable: nameOrNull,
  split: field<1 | 2 | null>(null, (value) => (value === 1 || value === 2 ? value : null)),
  resultSets: list(resultSet),
});
/**
 * Derived from the reader, so a field added above is in the type as well.
 */
export type PulledSession = ValueOf<typeof session>;

/**
 * The fallbacks keep an event counting normally: a multiplier of 1, bonuses that apply and points
 * that aren't off. A fallback of 0 for the multiplier would wipe out the round.
 */
const event = record({
  id: required(id),
  round: numberOrNull,
  playoffStage: numberOrNull,
  label: name,
  startsAt: nameOrNull,
  trackName: nameOrNull,
  iracingTrackId: numberOrNull,
  iracingSubsessionId: numberOrNull,
  multiplier: decimal(1, -MAX, MAX),
  bonusesApply: bool(true),
  pointsOff: off,
  status: oneOf(['scheduled', 'confirmed', 'cancelled']),
  format: oneOf(['sessions', 'sum', 'sum_rank']),
  rankFrom: oneOf(['sum', 'race']),
  endurance: off,
  sessions: list(session),
});
export type PulledEvent = ValueOf<typeof event>;

/**
 * Without a key no session could name the table, so the key is required, while the points fall
 * back to 0.
 */
const pointsTable = record({
  key: required(id),
  positionPoints: list(points),
  tailPoints: points,
});
const branding = record({
  leagueName: optional(filledText(120)),
  logoUrl: optional(filledText(2000)),
  timezone: optional(filledText(80)),
});
const status = record({ custId: required(int(0, -MAX, MAX)), status: required(id) });

/**
 * The scoring rules in the shape of a championship's config, plus what only a league has. Name and
 * entries are not among them; they come beside the rules in the answer.
 */
export interface PulledRules
  extends Pick<ChampionshipConfig, 'points' | 'playoff' | 'teams' | 'teamAliases' | 'qualifyTop'> {
  version: number | null;
  enduranceCup?: EnduranceCupRules;
  pointsTables: readonly PointsTable[];
  /** The field comes from other championships, which only the league knows. */
  qualifies: boolean;
  poleFirstRace: boolean;
}

/**
 * Most parts are null when they could not be read, which is different from an empty list: no
 * events at all is an answer, null is none.
 */
export interface PulledSeason {
  seasonId: string;
  /** Counts the changes of whatever is scored. */
  scoringSeq: number;
  /**
   * When true the answer may hold nothing but the sequence number, so nulls and empty names here
   * must not replace what is already held.
   */
  unchanged: boolean;
  names: { season: string; series: string; league: string; singleSeason: boolean };
  rules: PulledRules | null;
  events: readonly PulledEvent[] | null;
  /** Confirmed sessions of rounds that aren't complete. */
  pendingSessions: readonly { sessionId: string; rows: readonly RoundRow[] }[];
  rounds: readonly ChampionshipRound[] | null;
  entries: readonly ChampionshipEntry[] | null;
  branding: SeasonState['branding'];
  /**
   * The table can be null on its own while the version and the hash are still known.
   */
  standings: { version: number | null; engineHash: string | null; table: StandingsTable | null } | null;
  entryStatus: SeasonState['entryStatus'];
}

/** Null for what is no answer about this season. */
export function readSeasonPull(body: Fields, seasonId: string): PulledSeason | null {
  const { scoringSeq, rules, standings } = body;
  // The one check that turns down the whole answer. The sequence number has to be a real number,
  // so "12" as text fails, and the season has to be the one asked for; pullLeagueSeason then
  // reports a bad response.
  if (typeof scoringSeq !== 'number' || !Number.isFinite(scoringSeq) || body.seasonId !== seasonId)
    return null;
  const names = {
    season: textIn(body.seasonName),
    series: textIn(body.seriesName),
    league: textIn(body.leagueName),
    singleSeason: body.singleSeason === true,
  };
  // Whatever isn't an object is dropped here, since the fields are taken apart below.
  const pending = Array.isArray(body.pendingSessions) ? body.pendingSessions.filter(isRecord) : [];
  // Each part is read by itself, so broken rules don't cost the events. Pending rows are wrapped
  // in a round of their own to go through the same checks as confirmed ones; rows that can't be
  // read leave an empty list, and the session stays.
  return {
    seasonId,
    scoringSeq,
    unchanged: body.unchanged === true,
    names,
    rules: isRecord(rules) && isRecord(rules.rules) ? readRules(rules.rules, rules.version) : null,
    events: list(event).parse(body.events) ?? null,
    pendingSessions: pending.map(({ sessionId, rows }) => ({
      sessionId: textIn(sessionId),
      rows: readRounds([{ rows }])?.[0]?.rows ?? [],
    })),
    rounds: readRounds(body.rounds),
    entries: Array.isArray(body.entries) ? (configOf({ entries: body.entries })?.entries ?? null) : null,
    branding: branding.parse(body.branding) ?? null,
    standings: isRecord(standings)
      ? {
          version: numberIn(standings.version),
          engineHash: nameOrNull.parse(standings.engineHash) ?? null,
          table: readStandings(standings.standings),
        }
      : null,
    entryStatus: list(status).parse(body.entryStatus) ?? null,
  };
}

/**
 * The version stands beside the document in the answer, so it is handed in separately. Without a
 * readable config there are no rules at all.
 */
function readRules(document: Fields, version: unknown): PulledRules | null {
  const config = configOf(document);
  if (!config) return null;
  const { points: rules, playoff, teams, teamAliases, qualifyTop, enduranceCup } = config;
  // qualifyTop is compared with undefined, so a 0 is kept. Pole source and qualifying are read
  // from the document itself, because the config has no place for them here.
  return {
    points: rules,
    playoff,
    teams,
    teamAliases,
    version: numberIn(version),
    ...(qualifyTop !== undefined && { qualifyTop }),
    ...(enduranceCup && { enduranceCup: normalizeEnduranceCup(enduranceCup) }),
    pointsTables: list(pointsTable).parse(document.pointsTables) ?? [],
    qualifies: Array.isArray(document.qualifiesFrom) && document.qualifiesFrom.length > 0,
    poleFirstRace: document.poleSource === 'first_race',
  };
}

/** Without what says nothing. */
export function normalizeEnduranceCup(cup: EnduranceCupRules): EnduranceCupRules {
  const trimmed = (cars: readonly string[] = []) => cars.map((car) => car.trim()).filter(Boolean);
  // Trims the car numbers and drops empty ones and empty lists: { " 7 ": ["A"], "8": [] } leaves
  // just "7" with ["A"]. Where two keys are the same once trimmed, the later one wins when the
  // object is built.
  const byCar = <T>(lists: Readonly<Record<string, readonly T[]>> = {}) =>
    Object.entries(lists)
      .map(([car, items]) => [car.trim(), items] as const)
      .filter(([car, items]) => car && items.length > 0);
  const carNumbers = trimmed(cup.carNumbers);
  const drivers = byCar(cup.drivers);
  const skipRounds = byCar(cup.skipRounds);
  // The name always stays. A dropWorst of 0 is left out like an empty list, so two cups that mean
  // the same come out with the same fields.
  return {
    name: cup.name,
    ...(carNumbers.length > 0 && { carNumbers }),
    ...(cup.dropWorst && { dropWorst: cup.dropWorst }),
    ...(drivers.length > 0 && { drivers: Object.fromEntries(drivers) }),
    ...(skipRounds.length > 0 && { skipRounds: Object.fromEntries(skipRounds) }),
  };
}

/**
 * The shared reader takes a whole championship, so the rounds are filled in as empty and only the
 * config is used.
 */
const configOf = (config: Fields) => readChampionship({ config, rounds: [] })?.config;

/**
 * The other half: an empty config goes along, and null means the rounds could not be read.
 */
function readRounds(rounds: unknown): readonly ChampionshipRound[] | null {
  return readChampionship({ config: {}, rounds })?.rounds ?? null;
}

function numberIn(value: unknown): number | null {
  return numberOrNull.parse(value) ?? null;
}

/**
 * Uses the reader for ids, so whatever isn't a filled text ends up as an empty one and callers
 * never meet undefined.
 */
function textIn(value: unknown): string {
  return id.parse(value) ?? '';
}

// Seasons that are made up, for trying out an official championship without a league.
import { defaultPlayoffRules } from '#common/domain/league/points.ts';
import { championshipStandings } from '#common/league/points/standings.ts';
import type {
  ChampionshipEntry,
  ChampionshipRound,
  PointsRules,
  RoundRow,
} from '#common/league/points/types.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { Environment } from '../../lib/environment.ts';
import { mockDriver } from '../../sim/mock/drivers.ts';

/**
 * What both made-up pulls are asked with. ifSeq is the scoringSeq the caller already holds; now is
 * handed in, so every date in the answer is counted from one moment.
 */
interface MockRequest {
  seasonId: string;
  engineHash: string;
  ifSeq?: number | undefined;
  now: number;
}

/**
 * Start times and the times of confirmed rounds are whole multiples of this away from now, so past
 * rounds fall on the same hour.
 */
const WEEK_MS = 7 * 86_400_000;
/**
 * Each of the two made-up seasons has a number of its own. A caller who holds 12 and asks the heat
 * season, which is at 21, gets the full answer and not "unchanged".
 */
const SEASON_SEQ = 12;
const HEAT_SEQ = 21;
/**
 * As many as there are tracks. eventOf takes tracks[round - 1], and a round beyond the list would
 * get null for its track.
 */
const ROUNDS = 6;
const tracks = ['Cobalt Ridge', 'Harrow Vale', 'Saltmere', 'Veldmoor', 'Pine Hollow', 'Ironbridge'];

/**
 * Five places are listed, and the tail is worth 0. The table in raceNight.test.ts repeats these
 * numbers, so a change here has to be made there as well.
 */
const points: PointsRules = {
  positionPoints: [50, 45, 41, 38, 36],
  tailPoints: 0,
  polePoints: 1,
  fastestLapPoints: 1,
  mostLapsLedPoints: 0,
  leadALapPoints: 0,
  dnfPoints: null,
  dropWorst: 0,
  minLapsPct: 50,
  tieBreak: ['wins', 'countback', 'bestFinish'],
};
const rules = { schema: 'qor-points-v1', points, playoff: defaultPlayoffRules(), teams: [], teamAliases: {} };

/** Six weekly rounds, two of them confirmed. As the backend answers it. */
export function mockSeasonPull({ seasonId, engineHash, ifSeq, now }: MockRequest): Fields {
  // The short answer carries no events, rounds or entries. The caller has to keep the ones it
  // holds.
  if (ifSeq === SEASON_SEQ) return { seasonId, scoringSeq: SEASON_SEQ, unchanged: true };
  const entries = entriesOf(3);
  // The second round runs the field backwards. By the table alone the outer two drivers get 50 +
  // 41 = 91 each and the middle one 45 + 45 = 90, so the top is level and the tie-break has
  // something to decide.
  const rounds = [
    confirmedRound(1, entries, now - 2 * WEEK_MS),
    confirmedRound(2, entries.toReversed(), now - WEEK_MS),
  ];
  // The standings want the rules flat, together with the entries, while the answer itself sends
  // them nested under rules.rules.
  const config = { ...rules, name: 'Mock Season', entries, teams: [], teamAliases: {} };
  const events = Array.from({ length: ROUNDS }, (_, index) => {
    const round = index + 1;
    const isConfirmed = round <= rounds.length;
    // Round 3 starts right now: round 1 lies two weeks back, as its confirmed result says, and
    // round 6 three weeks ahead. Confirmed rounds get the sessions 1001 and 1002; the others stay
    // at null, which leaves them open to be matched by day.
    return {
      ...eventOf(seasonId, round, now + (round - 3) * WEEK_MS),
      status: isConfirmed ? 'confirmed' : 'scheduled',
      iracingSubsessionId: isConfirmed ? 1000 + round : null,
      multiplier: round === ROUNDS ? 2 : 1,
      sessions: [sessionOf(round, 'Race', 'race', { isConfirmed })],
    };
  });
  return {
    ...seasonFields(seasonId, SEASON_SEQ, 'Australia/Sydney'),
    events,
    rounds,
    entries,
    standings: {
      seasonId,
      version: 3,
      scoringSeq: SEASON_SEQ,
      rulesVersion: 1,
      engineHash,
      trigger: 'mock',
      standings: championshipStandings(config, rounds, null, new Map()),
    },
  };
}

/** An event tonight with a heat and a feature, for the drivers of the made-up race. */
export function mockHeatSeasonPull(
  { seasonId, ifSeq, now }: MockRequest,
  { scored, pointsOff, confirmed, wrongId }: NonNullable<Environment['mockHeat']>,
  cars: number | null,
): Fields {
  if (ifSeq === HEAT_SEQ) return { seasonId, scoringSeq: HEAT_SEQ, unchanged: true };
  // With wrongId the first driver is entered under an id that differs from the one mockDriver
  // gives him. The rest of his entry stays the same.
  const entries = entriesOf(cars ?? 26).map((entry, index) =>
    wrongId && index === 0 ? { ...entry, custId: 999_001 } : entry,
  );
  // Becomes round 2 when a confirmed round is to come before it. Both sessions are built from the
  // same round number, so the feature needs its own id and order, or it would share those of the
  // heat.
  const tonight = {
    ...eventOf(seasonId, confirmed ? 2 : 1, now),
    pointsOff,
    status: 'scheduled',
    sessions: [
      sessionOf(2, 'Race 1', 'heat', { scored }),
      { ...sessionOf(2, 'Race 2', 'feature', {}), id: 'session-2-feature', order: 2 },
    ],
  };
  const earlier = {
    ...eventOf(seasonId, 1, now - WEEK_MS),
    status: 'confirmed',
    iracingSubsessionId: 1001,
    sessions: [sessionOf(1, 'Race', 'race', { isConfirmed: true })],
  };
  // The earlier event and its confirmed round come together or not at all. No standings are sent,
  // unlike in the other pull.
  return {
    ...seasonFields(seasonId, HEAT_SEQ, 'Pacific/Auckland'),
    events: confirmed ? [earlier, tonight] : [tonight],
    rounds: confirmed ? [confirmedRound(1, entries, now - WEEK_MS)] : [],
    entries,
  };
}

function seasonFields(seasonId: string, scoringSeq: number, timezone: string) {
  return {
    seasonId,
    scoringSeq,
    seasonName: 'Mock Season',
    seriesName: '',
    leagueName: 'Mock League',
    rules: { seasonId, version: 1, rules },
    branding: { leagueName: 'Mock League', timezone },
    entryStatus: [],
  };
}

function entriesOf(count: number): ChampionshipEntry[] {
  return Array.from({ length: count }, (_, index) => {
    const { custId, name, carNumber, team, country } = mockDriver(index);
    return { custId, displayName: name, carNumber, team, country };
  });
}

/**
 * The base of an event, without a status. Callers spread it first and then set the status and
 * whatever else differs, so their fields have to come after it.
 */
function eventOf(seasonId: string, round: number, startsAt: number) {
  return {
    id: `event-${round}`,
    seasonId,
    round,
    playoffStage: null,
    label: `Round ${round}`,
    ...{ startsAt: new Date(startsAt).toISOString(), trackName: tracks[round - 1] ?? null },
    iracingTrackId: null,
    iracingSubsessionId: null,
    multiplier: 1,
    bonusesApply: true,
    pointsOff: false,
    format: 'sessions',
    rankFrom: 'sum',
    endurance: false,
  };
}

function sessionOf(
  round: number,
  name: string,
  kind: string,
  { scored = true, isConfirmed = false }: { scored?: boolean; isConfirmed?: boolean },
) {
  // A result set is handed out only for a confirmed session; otherwise the list stays empty, even
  // where the session is scored.
  const results = { id: `results-${round}`, source: 'app', state: 'confirmed', deleted: false };
  return {
    id: `session-${round}`,
    eventId: `event-${round}`,
    name,
    kind,
    order: 1,
    scored,
    ...{ pointsTable: null, split: null, resultSets: isConfirmed ? [results] : [] },
  };
}

/**
 * Takes the entries in finishing order and gives each the same place on the grid and in its class.
 * The first entry therefore has the win, the pole and the fastest lap.
 */
function confirmedRound(round: number, order: readonly ChampionshipEntry[], at: number): ChampionshipRound {
  return {
    roundId: `event-${round}`,
    label: `Round ${round}`,
    seasonRound: round,
    playoffStage: null,
    recordedAt: new Date(at).toISOString(),
    rows: order.map(
      ({ custId, team }, index): RoundRow => ({
        custId,
        team,
        finishPos: index + 1,
        classPos: index + 1,
        startPos: index + 1,
        lapsLed: 0,
        fastestLap: index === 0,
        dnf: false,
        dsq: false,
        pointsOverride: null,
      }),
    ),
  };
}

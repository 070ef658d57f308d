import { nextRoundNumber } from '#common/league/points/calendarRounds.ts';
import { raceKeyOf, roundIdOfRace } from '#common/league/points/countedResult.ts';
import type { NamedDriver } from '#common/league/points/findEntries.ts';
import { isOfficialSeason } from '#common/league/points/liveRound.ts';
import { isSeasonDecided, stageBeingRaced } from '#common/league/points/stageBeingRaced.ts';
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import type { PendingFinish, WaitingRace } from '../store/pendingFinishStore.ts';
import { EVENING_MS } from './constants.ts';

interface Evening {
  finishes: readonly PendingFinish[];
  waiting: readonly WaitingRace[];
  /** The race that is on. */
  race: Parameters<typeof raceKeyOf>[0];
  now: number;
}

interface Uncounted {
  rounds: readonly ChampionshipRound[];
  /** Those without an entry have their names from here. */
  drivers: readonly NamedDriver[];
}

const nothing: Uncounted = { rounds: [], drivers: [] };

/**
 * Earlier races of the evening that the operator has yet to count in his own championship, as the rounds that they will be:
 * without them the next race would begin from the points of last week.
 */
export function uncountedRaces(
  store: ChampionshipStore,
  { finishes, waiting, race, now }: Evening,
): Uncounted {
  if (waiting.length === 0 || isOfficialSeason(store.config)) return nothing;
  const ofRaces = new Set(finishes.map((finish) => roundIdOfRace(raceKeyOf(finish))));
  const isOfEvening = (finish: PendingFinish) => {
    const isRecent = now - Date.parse(finish.round.recordedAt) < EVENING_MS;
    // Whoever has entered a round since by hand or from a file may have entered this one.
    const isNewest = store.rounds.every(
      ({ roundId }) => finish.storeRoundIds.includes(roundId) || ofRaces.has(roundId),
    );
    return raceKeyOf(finish) !== raceKeyOf(race) && isRecent && isNewest;
  };
  const rounds = [...store.rounds];
  const drivers: NamedDriver[] = [];
  for (const finish of finishes.filter(isOfEvening)) {
    const raced = waiting.find(({ roundKey }) => roundKey === raceKeyOf(finish));
    const roundId = roundIdOfRace(raceKeyOf(finish));
    if (!raced || rounds.some((round) => round.roundId === roundId)) continue;
    if (isSeasonDecided({ config: store.config, rounds })) break;
    drivers.push(...raced.drivers);
    const playoffStage = stageBeingRaced({ config: store.config, rounds });
    const seasonRound = playoffStage === null ? nextRoundNumber({ rounds }) : null;
    rounds.push({ ...finish.round, roundId, playoffStage, seasonRound });
  }
  return { rounds: rounds.slice(store.rounds.length), drivers };
}

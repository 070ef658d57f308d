// What a championship starts with. Every call gives records of its own.
import type {
  ChampionshipConfig,
  ChampionshipStore,
  PlayoffRules,
  PointsRules,
} from '../../league/points/types.ts';

/**
 * Builds the object and its arrays within the call: with a shared constant, an edit to one
 * championship's positionPoints or tieBreak would show in the others.
 */
export function defaultPointsRules(): PointsRules {
  return {
    positionPoints: [25, 18, 15, 12, 10, 8, 6, 4, 2, 1],
    tailPoints: 0,
    polePoints: 0,
    fastestLapPoints: 0,
    mostLapsLedPoints: 0,
    leadALapPoints: 0,
    dnfPoints: null,
    dropWorst: 0,
    tieBreak: ['wins', 'countback', 'bestFinish'],
  };
}

export function defaultPlayoffRules(): PlayoffRules {
  return {
    enabled: false,
    cutoffAfterRound: 0,
    playoffSize: 0,
    seedBasePoints: 0,
    seedBonusPerWin: 0,
    winAdvances: false,
    stages: [],
  };
}

/**
 * Calls both rule builders again each time, since a shallow copy of one default would still share
 * the nested points and playoff records.
 */
export function defaultChampionshipConfig(): ChampionshipConfig {
  return {
    name: '',
    points: defaultPointsRules(),
    playoff: defaultPlayoffRules(),
    entries: [],
    teams: [],
    teamAliases: {},
  };
}

/**
 * Starts without rounds; the config is nested three levels deep and fresh at each of them.
 */
export function emptyChampionshipStore(): ChampionshipStore {
  return { config: defaultChampionshipConfig(), rounds: [] };
}

// What the race runtime asks of championships and leagues. An absent member skips its step.

import type { SimCar, SimState } from '../../common/domain/live/simState.ts';
import type { ChampionshipRound, ChampionshipStore } from '../../common/league/points/types.ts';

export interface LeagueServices {
  /** The current round, heat or main is not scored in its season. */
  isRoundUnscored?(
    cloud: unknown,
    at: { subSessionId: number; roundLabel: string | null; now: number },
  ): boolean;
  /** The live race record of the season's event. */
  liveRaceRecord?(
    cloud: unknown,
    at: { subSessionId: number; roundLabel: string | null; now: number },
  ): Record<string, unknown> | null;
  reconcileWithLiveEvents?(
    round: ChampionshipRound | null,
    cloud: unknown,
    subSessionId: number,
    now: number,
  ): ChampionshipRound | null;
  scoreLiveRound?(
    round: ChampionshipRound | null,
    cloud: unknown,
    at: {
      subSessionId: number;
      sessionNum: number;
      now: number;
      store: ChampionshipStore | null;
      finishes: readonly unknown[];
      roundLabel: string | null;
    },
  ): ChampionshipRound | null;
  liveRoundPlan?(input: {
    store: ChampionshipStore;
    finishes: readonly unknown[];
    subSessionId: number;
    sessionNum: number;
    cloud: unknown;
    now: number;
  }): { rounds: ChampionshipRound[]; liveOpen: boolean; livePoleGiven: boolean };
  capturedRounds?(input: {
    store: ChampionshipStore;
    finishes: readonly unknown[];
    subSessionId: number;
    cloud: unknown;
    now: number;
  }): ChampionshipRound[];
  /** Live-event and entry fields of the championship payload. */
  championshipFields?(
    cloud: unknown,
    state: SimState,
    store: ChampionshipStore | null,
  ): Record<string, unknown>;
  /** Roster, league and on-air overrides of names, teams, numbers and classes. */
  enrichCars?(cars: SimCar[], state: SimState): SimCar[];
}

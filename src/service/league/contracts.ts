// What the race runtime asks of championships and leagues. An absent member skips its step.

import type { SimCar, SimState } from '../../common/domain/live/simState.ts';
import type { ChampionshipRound, ChampionshipStore } from '../../common/league/points/types.ts';

/** An event of an official season with its sessions, as a live round is scored by. */
export interface LiveRoundEvent {
  id: string;
  [field: string]: unknown;
}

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
  /** The season's event that is being raced. */
  matchSeasonEvent?(events: unknown, subSessionId: number, now: number): { id: string } | null;
  /** The event with its earlier sessions confirmed from what was captured of them. */
  confirmEarlierSessions?(
    event: LiveRoundEvent,
    store: ChampionshipStore,
    finishes: readonly unknown[],
    at: { subSessionId: number; sessionNum: number },
  ): LiveRoundEvent;
  /** One round made from all sessions of the event; `round` holds the session being raced. */
  scoreMultiSessionRound?(
    event: LiveRoundEvent,
    round: ChampionshipRound,
    rules: unknown,
    split: unknown,
    roundLabel: string | null,
  ): ChampionshipRound;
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

// Turns the field of a race, running or finished, into a round that a championship can score.
import type { SimCar } from '../../domain/live/simState.ts';
import type { ChampionshipRound, ChampionshipStore, PointsRules } from './types.ts';

export type FinishCar = Pick<
  SimCar,
  | 'custId'
  | 'carNumber'
  | 'driverName'
  | 'team'
  | 'position'
  | 'classPosition'
  | 'startPosition'
  | 'bestLapTimeSec'
  | 'carFlag'
  | 'classId'
  | 'className'
  | 'isSpectator'
>;

export interface CapturedFinishRow {
  custId: number;
  carNumber: string;
  driverName: string;
  team: string;
  finishPos: number;
  classPos: number;
  startPos: number;
  lapsLed: number;
  fastestLap: boolean;
  dnf: boolean;
  dsq: boolean;
}

export interface CapturedFinish {
  label: string;
  /** ISO time; blank for a race that still runs. */
  capturedAt: string;
  subSessionId: number;
  rows: CapturedFinishRow[];
}

export interface FastestLapRule {
  topN: number;
  byClass: boolean;
}

export interface UnlistedFinisher {
  custId: number;
  driverName: string;
  carNumber: string;
}

export function roundFromFinish(
  _cars: readonly FinishCar[],
  _label: string,
  _subSessionId: number,
  _capturedAt: string,
): CapturedFinish {
  throw new Error('roundFromFinish');
}

/** The round as if the race ended now. */
export function liveProjectionRound(_cars: readonly FinishCar[]): ChampionshipRound {
  throw new Error('liveProjectionRound');
}

/** Gives a live round what this championship's scoring needs: each driver's class and the playoff stage being raced. */
export function roundForChampionship(
  _store: ChampionshipStore,
  _round: ChampionshipRound,
  _cars: readonly FinishCar[],
): ChampionshipRound {
  throw new Error('roundForChampionship');
}

/** None when every car may take the bonus. */
export function fastestLapRule(_rules: PointsRules): FastestLapRule | null {
  throw new Error('fastestLapRule');
}

/** Lets the fastest lap count only among the first cars, where the rules say so. */
export function markTopNFastestLap(
  _round: ChampionshipRound | null,
  _cars: readonly FinishCar[],
  _rule: FastestLapRule | null,
): ChampionshipRound | null {
  throw new Error('markTopNFastestLap');
}

/** Null when nobody of an official season's entry list is in the round. */
export function officialEntriesOnly(
  _store: ChampionshipStore | null,
  _round: ChampionshipRound | null,
): ChampionshipRound | null {
  throw new Error('officialEntriesOnly');
}

/** Who races in an official season without being on its entry list. */
export function unlistedFinishers(
  _store: ChampionshipStore | null,
  _cars: readonly FinishCar[],
): UnlistedFinisher[] {
  throw new Error('unlistedFinishers');
}

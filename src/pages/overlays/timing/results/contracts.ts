// What every board of results draws from, and the leagues that have a board of their own.
import type { ComponentType } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { BehindFirst } from '../../../logic/boards/boardRules.ts';

/** Why a car has no place: the race or the operator has taken it out. "tow" may still come back. */
export type BoardLoss = 'dnf' | 'dsq' | 'tow';

/** A classification, live or of a finished session, ready to be drawn. */
export interface ResultsView {
  readonly visible: boolean;
  /** In the order of the board. */
  readonly cars: readonly StandingsCar[];
  /** The best lap decides, as in a qualifying. */
  readonly byBest: boolean;
  /** What its first car is called then. */
  readonly fastestWord: string;
  /** False while the first car of a race still leads it. */
  readonly hasWinner: boolean;
  /** False for a finished session that was picked or held. */
  readonly live: boolean;
  readonly title: string;
  readonly trackName: string;
  /** Under the title: which race of the event, and where. */
  readonly detail: string;
  /** Null for a car with a place of its own. */
  lossOf(car: StandingsCar): BoardLoss | null;
  /** How many are ahead of the car in this row, from 0; hidden cars, too, where the others keep their places. */
  aheadOf(row: number): number;
  /** How far the car is behind the first one of the board. */
  behindFirst(car: StandingsCar): BehindFirst;
  /** As the operator wants names shown. */
  nameOf(driverName: string): string;
  readonly timeDecimals: number;
  readonly gapDecimals: number;
  readonly showTeam: boolean;
  readonly showTeamDrivers: boolean;
}

export interface ResultsLookProps {
  readonly view: ResultsView;
}

/**
 * One line each: theme → its drawing. They are made for the result of a race: a list by best laps is drawn in the
 * operator's choice of style instead.
 */
export const resultsLooks: Readonly<Record<string, () => Promise<ComponentType<ResultsLookProps>>>> = {
  norvane: () => import('../looks/ResultsNorvane.tsx').then((m) => m.ResultsNorvane),
};

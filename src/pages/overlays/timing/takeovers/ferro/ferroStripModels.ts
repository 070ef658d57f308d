// What the tower says while a moment covers it.
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { runningOrder } from '#common/race/carTables.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { isCooldown } from '#common/race/raceStates.ts';
import { decimalsOfCar } from '#common/race/relativeGap.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { behindFirst, hasWon } from '../../../../logic/boards/boardRules.ts';
import { ferroDistance, ferroLapOf, leadingCar } from '../../../../logic/ferro/ferroLapOf.ts';
import { winnerRaceTimeText } from '../../../../logic/ferro/raceTimeText.ts';
import { splitFerroName } from '../../../../logic/ferro/splitFerroName.ts';

/**
 * Handed in by the caller, which keeps the models free of hooks and lets a test pass a plain
 * function.
 */
type NameOf = (car: StandingsCar) => string;

export interface FerroSafetyCarModel {
  /**
   * Null when the session has no pit lane state; the row is then left out.
   */
  readonly pitLane: 'open' | 'closed' | null;
  readonly lap: number | null;
  readonly total: number | null;
  readonly leader: { readonly num: string; readonly name: string } | null;
  /** How many cars there are. */
  readonly field: number;
}

/**
 * The leader is null without a first car and also when the name is blank once cleaned, so that no
 * number stands without a name. The field counts all cars in the standings, whatever their state.
 */
export function ferroSafetyCarModel(
  session: SessionPayload,
  cars: readonly StandingsCar[],
  nameOf: NameOf,
): FerroSafetyCarModel {
  const { lap, of: total } = ferroLapOf(session, cars);
  const first = leadingCar(cars);
  const name = first ? clean(nameOf(first)) : '';
  return {
    pitLane: session.pitLane?.state ?? null,
    lap,
    total,
    leader: first && name ? { num: first.carNumber, name } : null,
    field: cars.length,
  };
}

export interface FerroChequeredModel {
  /**
   * Null when no round of the schedule matches the session's track.
   */
  readonly round: number | null;
  readonly track: string;
  readonly laps: number | null;
  readonly winner: {
    readonly num: string;
    readonly last: string;
    readonly first: string;
    readonly team: string;
  } | null;
  /** The flag is out a little before the first car is home. */
  readonly isWon: boolean;
  /**
   * Null until the first car has won, as the gap may still change before that.
   */
  readonly margin: string | null;
  readonly raceTime: string | null;
}

/**
 * The winner is filled from the leading car even while `isWon` is false, and the caller picks the
 * heading by that flag. A completed distance counts only above zero; null or 0 falls back to the
 * distance worked out from session and cars. `isOver` goes into both the win and the margin, so
 * the two judge by the same phase.
 */
export function ferroChequeredModel(
  session: SessionPayload,
  cars: readonly StandingsCar[],
  rounds: readonly ScheduleRound[],
  nameOf: NameOf,
  decimals: { readonly gap: number; readonly lapTime: number },
): FerroChequeredModel {
  const first = leadingCar(cars);
  const name = first && splitFerroName(clean(nameOf(first)), first);
  const { raceDistanceCompleted: done } = session;
  const isOver = isCooldown(session.racePhase);
  const isWon = first !== null && hasWon(first, isOver);
  return {
    round: roundForTrack(rounds, session.trackId)?.round ?? null,
    track: session.trackName,
    laps: done && done > 0 ? done : ferroDistance(session, cars),
    winner: first &&
      name && { num: first.carNumber, last: name.surname, first: name.lead, team: clean(first.team ?? '') },
    isWon,
    margin: isWon ? marginText(cars, isOver, decimals.gap) : null,
    raceTime: first && winnerRaceTimeText(session.raceControl, first.carIdx, decimals.lapTime),
  };
}

/**
 * Needs a second car that hasn't retired. Laps come before seconds: one lap down gives "+1L" and
 * keeps its plus, while a gap of 0.4 s is formatted with a sign and loses it, giving "0.4". A gap
 * that is null or not above zero gives no margin.
 */
function marginText(cars: readonly StandingsCar[], isOver: boolean, decimals: number): string | null {
  const order = runningOrder(cars);
  const [, second] = order;
  if (!second || second.finish?.status === 'retired') return null;
  const { lapsDown, sec } = behindFirst(order, second, isOver);
  if (lapsDown > 0) return lapsDownText(lapsDown);
  return sec !== null && sec > 0
    ? formatDelta(sec, decimalsOfCar(second, decimals)).replace(/^\+/, '')
    : null;
}

/**
 * Also turns inner runs of white space into one space, so "  Ada   Lind " becomes "Ada Lind". A
 * name of blanks alone ends up empty, which the safety car's model takes as no leader.
 */
function clean(name: string): string {
  return name.trim().replace(/\s+/g, ' ');
}

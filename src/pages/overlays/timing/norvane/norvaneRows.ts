// What the rows of the tower say of their cars.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isBeforeStart, isHome, isLost, pitsAreNews, pitTimingLive } from '#common/race/raceStates.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { hasBestLap } from '../../../logic/tower/untimedCars.ts';
import { nvGapText } from '../../kit/norvane/nvText.ts';
import type { NorvaneRowFacts } from '../tower/norvaneFlag.ts';

export interface NorvaneRow {
  car: StandingsCar;
  place: string;
  /** What the car says of itself in place of a gap; null while it runs. */
  outWord: 'OUT' | 'TOW' | 'DSQ' | null;
  inPits: boolean;
  /** Null while there is nothing to measure. */
  gap: string | null;
}

export interface NorvaneMoment {
  kind: SessionKind;
  phase: RacePhase;
  /** To the leader instead of the car ahead. */
  gapMode: boolean;
  /** So long a car may be gone before it is out. */
  towToDnfSec: number;
}

/** `order`: the whole field, which places the cars that are out. */
export function norvaneRow(
  car: StandingsCar,
  order: readonly StandingsCar[],
  { kind, phase, gapMode, towToDnfSec }: NorvaneMoment,
  { gapSec, intSec, notRunning } = rowGaps(car, order, 'field', kind !== 'race'),
): NorvaneRow {
  // In other sessions a car without a place simply has no time yet.
  const isRace = kind === 'race';
  const hasPlace = isPlaced(car.position) && (isRace || hasBestLap(car));
  const outWord = isRace ? outWordOf(car, notRunning, isBeforeStart(kind, phase), towToDnfSec) : null;
  const sec = gapMode ? gapSec : intSec;
  return {
    car,
    place: hasPlace
      ? String(car.position)
      : outWord && outWord !== 'DSQ'
        ? String(order.indexOf(car) + 1)
        : '—',
    outWord,
    inPits: car.onPitRoad && pitsAreNews(car, kind, phase),
    gap: !pitTimingLive(kind, phase) || !hasPlace || sec === null ? null : nvGapText(Math.abs(sec)),
  };
}

/** Before the start many drivers aren't in their cars yet. */
function outWordOf(
  car: StandingsCar,
  notRunning: boolean,
  isForming: boolean,
  towToDnfSec: number,
): NorvaneRow['outWord'] {
  if (car.carFlag === 'dsq') return 'DSQ';
  if (isForming || !notRunning) return null;
  return isLost(car, towToDnfSec) ? 'OUT' : 'TOW';
}

/** The rows as a fight between neighbours sees them: only gaps between the two cars of a pair count. */
export function battleFacts(rows: readonly NorvaneRow[]): NorvaneRowFacts[] {
  return rows.map(({ car, outWord, inPits }, index) => {
    const ahead = rows[index - 1]?.car;
    // Cars of two classes race for no place.
    const isNext = ahead?.position === car.position - 1 && ahead.classId === car.classId;
    // A fight is over as soon as the first of the two is home.
    const isOver = isHome(car) || (ahead !== undefined && isHome(ahead));
    return { out: outWord !== null, pit: inPits, interval: isNext && !isOver ? car.intervalSec : null };
  });
}

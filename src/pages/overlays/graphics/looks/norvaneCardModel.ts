// What the Norvane driver's card says. Its words are fixed.
import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { fastestCar, fastestCarsOfClasses, runningOrder } from '#common/race/carTables.ts';
import { coDrivers } from '#common/race/driverNames.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { isHome, isNonRace } from '#common/race/raceStates.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { nameIn } from '../../../core/drivers/useDriverCode.ts';
import { nvGapText, nvLapText } from '../../kit/norvane/nvText.ts';

export interface NorvaneCell {
  readonly part: NorvaneCardPart<'driverCard'>;
  readonly label: string;
  /**
   * Either a finished text or a bare name; whoever reads the cell tells them apart by the key.
   * `gain` counts places won since the start and is negative for places lost.
   */
  readonly value: { readonly text: string; readonly gain?: number } | { readonly name: string };
}

export interface NorvaneCardModel {
  readonly posLabel: 'GRID' | 'POS';
  readonly pos: number | null;
  /** Team and make. */
  readonly line2: string | null;
  /**
   * Null when there is nothing meaningful to compare, for example for a car without a place.
   */
  readonly hero: { readonly label: string; readonly value: string } | null;
  readonly cells: readonly NorvaneCell[];
}

const SHOOTOUT_PLACES = 10;

/**
 * Works out the whole card from its arguments alone and keeps no state. Parts that don't apply are
 * null in the list and filtered out at the end, so the remaining cells keep their order: grid,
 * best lap, shootout, co-driver.
 */
export function norvaneDriverCardModel(
  car: StandingsCar,
  field: readonly StandingsCar[],
  kind: SessionKind = 'race',
  /** Laps can still take the pole. */
  isPoleOpen = false,
): NorvaneCardModel {
  const isQualifying = kind === 'qualifying';
  const place = car.position;
  // Without a valid place the race figure and the shootout cell fall away, and the grid cell shows
  // no gain.
  const pos = isPlaced(place) ? place : null;
  // A time of 0 means no lap here and becomes null, so that no cell or comparison is made from it.
  const best = car.bestLapTimeSec || null;
  const cells: (NorvaneCell | null)[] = [
    isQualifying ? null : gridCell(car, pos),
    best ? { part: 'bestLap', label: 'BEST LAP', value: { text: nvLapText(best) } } : null,
    // Nobody has missed it while laps count.
    isQualifying && pos !== null && (pos <= SHOOTOUT_PLACES || !isPoleOpen)
      ? {
          part: 'shootout',
          label: 'SHOOTOUT',
          value: { text: pos <= SHOOTOUT_PLACES ? `TOP ${SHOOTOUT_PLACES}` : 'MISSED' },
        }
      : null,
    coDriverCell(car, field),
  ];
  return {
    posLabel: isQualifying ? 'GRID' : 'POS',
    pos,
    line2:
      [car.team?.trim(), carMakeFromPath(car.carPath)?.name.toUpperCase()].filter(Boolean).join(' · ') ||
      null,
    hero: isQualifying
      ? heroOfQualifying(car, best, field, isPoleOpen)
      : heroOfRace(car, pos, field, isNonRace(kind)),
    cells: cells.filter((cell) => cell !== null),
  };
}

/** Of a larger crew the surnames. */
function coDriverCell(car: StandingsCar, field: readonly StandingsCar[]): NorvaneCell | null {
  // A single co-driver is passed on as a name, several are joined into one text: Kim Ek and Al
  // Berg become "Ek · Berg".
  const [name, ...others] = coDrivers(car);
  if (!name) return null;
  if (others.length === 0) return { part: 'coDriver', label: 'CO-DRIVER', value: { name } };
  const text = [name, ...others].map((one) => nameIn('surname', one, field)).join(' · ');
  return { part: 'coDriver', label: 'CO-DRIVERS', value: { text } };
}

function gridCell({ startPosition }: StandingsCar, pos: number | null): NorvaneCell | null {
  // Covers a missing start position as well as 0 and negative ones.
  if (!startPosition || startPosition < 1) return null;
  // Started 14th and now 11th gives 3; from 5th to 8th gives -3.
  const gain = pos === null ? 0 : startPosition - pos;
  return { part: 'grid', label: 'GRID', value: { text: `P${startPosition}`, gain } };
}

/** Each class has its pole. Beside a place in the whole field only the quickest of all is just "pole". */
function heroOfQualifying(
  { carIdx, classId, position }: StandingsCar,
  best: number | null,
  field: readonly StandingsCar[],
  isPoleOpen: boolean,
): NorvaneCardModel['hero'] {
  // The quickest car of this car's own class, which is the measure for everything below.
  const pole = fastestCarsOfClasses(field).get(classId);
  // Needs a place, a lap of its own and a timed lap in the class; otherwise there is no figure.
  if (!isPlaced(position) || best === null || !pole?.bestLapTimeSec) return null;
  const label =
    pole.carIdx === fastestCar(field)?.carIdx
      ? { held: 'POLE POSITION', open: 'PROVISIONAL POLE', other: 'TO POLE' }
      : { held: 'CLASS POLE', open: 'BEST IN CLASS', other: 'TO CLASS POLE' };
  // The holder shows his own lap time, all others their distance to it: 88.25 against 87 gives
  // +1.250.
  return carIdx !== pole.carIdx
    ? { label: label.other, value: nvGapText(lapTimesApart(best, pole.bestLapTimeSec)) }
    : { label: isPoleOpen ? label.open : label.held, value: nvLapText(best) };
}

/** In practice the best laps are compared, however many laps each has driven. */
function heroOfRace(
  car: StandingsCar,
  pos: number | null,
  field: readonly StandingsCar[],
  isPractice: boolean,
): NorvaneCardModel['hero'] {
  const isFirst = pos === 1;
  // The leader has nobody ahead, so his figure is the gap of the second car. When he is alone
  // there is no second one, and the next line returns null.
  const measured = isFirst ? runningOrder(field)[1] : car;
  if (pos === null || !measured) return null;
  const { gapLapsDown, gapSec, notRunning } = rowGaps(measured, field, 'field', isPractice);
  // A lead of zero or less isn't shown as a lead. Without a gap in seconds there is no figure
  // either, even if laps are known.
  if (notRunning || gapSec === null || (isFirst && gapSec <= 0)) return null;
  const laps = `+${gapLapsDown} ${gapLapsDown === 1 ? 'LAP' : 'LAPS'}`;
  // Asked of the measured car: the leader's card changes to WON BY only once `isHome` holds for
  // the second one.
  const label = isHome(measured)
    ? { first: 'WON BY', other: 'TO WINNER' }
    : { first: 'LEADING BY', other: 'TO LEADER' };
  // From one lap down the laps are shown instead of the seconds.
  return { label: isFirst ? label.first : label.other, value: gapLapsDown > 0 ? laps : nvGapText(gapSec) };
}

// What the Norvane driver's card says. Its words are fixed.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { NorvaneCardPart } from '#common/domain/scene/norvane/cards.ts';
import { coDrivers } from '#common/race/driverNames.ts';
import { lapTimesApart } from '#common/race/laps.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { nvLapText } from '../../kit/norvane/nvText.ts';

export interface NorvaneCell {
  readonly part: NorvaneCardPart<'driverCard'>;
  readonly label: string;
  readonly value: { readonly text: string; readonly gain?: number } | { readonly name: string };
}

export interface NorvaneCardModel {
  readonly posLabel: 'GRID' | 'POS';
  readonly pos: number | null;
  /** Team and make. */
  readonly line2: string | null;
  readonly hero: { readonly label: string; readonly value: string } | null;
  readonly cells: readonly NorvaneCell[];
}

const SHOOTOUT_PLACES = 10;

export function norvaneDriverCardModel(
  car: StandingsCar,
  field: readonly StandingsCar[],
  isQualifying: boolean,
): NorvaneCardModel {
  const placed = field
    .filter(({ position }) => isPlaced(position))
    .toSorted((a, b) => a.position - b.position);
  const pos = isPlaced(car.position) ? car.position : null;
  const [coDriver] = coDrivers(car);
  const best = isQualifying || !car.bestLapFromQual ? car.bestLapTimeSec || null : null;
  const cells: (NorvaneCell | null)[] = [
    isQualifying ? null : gridCell(car, pos),
    best ? { part: 'bestLap', label: 'BEST LAP', value: { text: nvLapText(best) } } : null,
    isQualifying && pos !== null
      ? {
          part: 'shootout',
          label: 'SHOOTOUT',
          value: { text: pos <= SHOOTOUT_PLACES ? `TOP ${SHOOTOUT_PLACES}` : 'MISSED' },
        }
      : null,
    coDriver ? { part: 'coDriver', label: 'CO-DRIVER', value: { name: coDriver } } : null,
  ];
  return {
    posLabel: isQualifying ? 'GRID' : 'POS',
    pos,
    line2:
      [car.team?.trim(), carMakeFromPath(car.carPath)?.name.toUpperCase()].filter(Boolean).join(' · ') ||
      null,
    hero: isQualifying ? heroOfQualifying(pos, best, placed[0]) : heroOfRace(car, pos, placed),
    cells: cells.filter((cell) => cell !== null),
  };
}

function gridCell({ startPosition }: StandingsCar, pos: number | null): NorvaneCell | null {
  if (!startPosition || startPosition < 1) return null;
  const gain = pos === null ? 0 : startPosition - pos;
  return { part: 'grid', label: 'GRID', value: { text: `P${startPosition}`, gain } };
}

function heroOfQualifying(
  pos: number | null,
  best: number | null,
  first: StandingsCar | undefined,
): NorvaneCardModel['hero'] {
  if (pos === null || best === null) return null;
  if (pos === 1) return { label: 'POLE POSITION', value: nvLapText(best) };
  const pole = first?.bestLapTimeSec;
  return pole ? { label: 'TO POLE', value: plus(Math.max(0, lapTimesApart(best, pole))) } : null;
}

function heroOfRace(
  { gapToLeaderSec }: StandingsCar,
  pos: number | null,
  placed: readonly StandingsCar[],
): NorvaneCardModel['hero'] {
  if (pos === 1) {
    const lead = placed[1]?.gapToLeaderSec ?? 0;
    return lead > 0 ? { label: 'LEADING BY', value: plus(lead) } : null;
  }
  const isKnown = pos !== null && gapToLeaderSec !== null && gapToLeaderSec >= 0;
  return isKnown ? { label: 'TO LEADER', value: plus(gapToLeaderSec) } : null;
}

function plus(sec: number): string {
  return `+${sec.toFixed(3)}`;
}

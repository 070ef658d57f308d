import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { orderGapText } from '../../logic/race/relativeText.ts';
import { relativeWindow } from '../../logic/race/relativeWindow.ts';
import { trackGapTexts } from '../../logic/race/trackGaps.ts';
import { type FieldRow, fieldRow } from '../standings/fieldRow.ts';

interface Options {
  readonly t: Translate;
  readonly perSide: number;
  /** By the distance on the road, not by the order of the race. */
  readonly onTrack: boolean;
  readonly isNonRace: boolean;
  readonly isBeforeStart: boolean;
  readonly decimals: number;
  readonly towToDnfSec: number;
  /** Cars that have just had one. */
  readonly incidents: ReadonlySet<number>;
}

/** The car in the picture between those ahead of it and those behind; none without one. */
export function relativeRows(
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
  { perSide, onTrack, incidents, ...texts }: Options,
): FieldRow[] {
  const { t, isNonRace, decimals } = texts;
  const around = relativeWindow(cars, focusedIdx, perSide, onTrack, isNonRace);
  const { focus } = around;
  if (!focus) return [];
  const onRoad = onTrack ? trackGapTexts(around, cars, { isNonRace, decimals }) : null;
  const gapOf = (car: StandingsCar) => {
    if (car === focus) return t('control.relative.live');
    return onRoad ? (onRoad.get(car.carIdx) ?? '') : orderGapText(car, focus, { ...texts, cars });
  };
  return around.cars.map((car) => fieldRow(car, gapOf(car), car === focus, incidents));
}

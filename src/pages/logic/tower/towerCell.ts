import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { isHome } from '#common/race/raceStates.ts';
import type { RowGaps } from '#common/race/rowGaps.ts';
import type { CarMake } from '../../core/cars/carMakes.ts';
import { carMakeFromPath } from '../../core/drivers/names.ts';
import { carInterval } from '../race/gapText.ts';
import { pitDeltas } from '../race/places.ts';
import { gainText } from '../race/positionText.ts';

export interface FuelCell {
  pct: number | null;
  /** How full that is, as the tower colours it. */
  band: string;
  showPct: boolean;
}

/** What a row's value cell shows: a text, the car's picture, its maker's logo or a fuel bar. */
export type TowerCell =
  /** `isStruck`: a lap that was deleted. */
  | { kind: 'text'; text: string; isStruck?: boolean }
  | { kind: 'car' }
  | { kind: 'mfr'; carId: number; mfr: CarMake | null }
  | ({ kind: 'fuel' } & FuelCell & { pct: number });

export interface TowerCellLook {
  finishMargins?: boolean;
  outCells?: boolean;
  outText?: string;
  pitCells?: boolean;
  pitText?: string;
}

export interface TowerCellOptions {
  gapDecimals?: number;
  /** The tower counts the car as out. */
  out?: boolean;
  /** False: being on pit road means nothing yet. */
  pitLive?: boolean;
  /** "auto" shows places won on pit road. */
  pitRoadActive?: boolean;
  /** Places are those in the class. */
  inClass?: boolean;
  fuel?: FuelCell;
  /** Places won since the start. */
  gained?: number | null;
  /** Before the start of a race. */
  preGreen?: boolean;
}

export function towerCell(
  car: StandingsCar,
  gaps: RowGaps,
  mode: RowDataMode,
  look: TowerCellLook,
  options: TowerCellOptions,
): TowerCell {
  const { finishMargins = true, outCells = true, outText, pitCells = true, pitText } = look;
  const { gapDecimals = 3, out, pitLive = true, fuel } = options;
  const gapText = (sec: number | null, lapsDown: number) =>
    lapsDownText(lapsDown) || carInterval(car, sec, gapDecimals) || '—';
  const toLeader = () => (gaps.leads ? '' : gapText(gaps.gapSec, gaps.gapLapsDown));
  if (outCells && (car.carFlag === 'dsq' || out)) return text(outText || 'OUT');
  if (!isHome(car) && pitCells && car.onPitRoad && pitLive) return text(pitText || 'PIT');
  // From the winner's finish on: also who still races has come to a result.
  if (car.finish) return text(finishMargins ? toLeader() : '');
  switch (mode === 'auto' && options.pitRoadActive ? 'pitRoad' : mode) {
    case 'carImage':
      return { kind: 'car' };
    case 'manufacturer':
      return { kind: 'mfr', carId: car.carId, mfr: carMakeFromPath(car.carPath) };
    case 'fuel':
      return fuel && fuel.pct !== null ? { kind: 'fuel', ...fuel, pct: fuel.pct } : text('');
    case 'team':
      return text(car.team?.trim().toUpperCase() ?? '');
    case 'lastLap':
      return { ...text(formatLapTime(car.lastLapTimeSec)), isStruck: isDeletedLap(mode, car) };
    case 'bestLap':
      return text(formatLapTime(car.bestLapTimeSec));
    case 'pitRoad':
      return text(pitRoadText(pitDeltas(car, options.inClass === true).road));
    case 'positionsGained':
      return text(gainText(options.gained, '—'));
    case 'interval':
      return text(options.preGreen || gaps.isFirst ? '' : gapText(gaps.intSec, gaps.intLapsDown));
    default:
      return text(options.preGreen ? '' : toLeader());
  }
}

/** Places won (+) or lost on pit road. */
export function pitRoadText(delta: number | null): string {
  if (delta === null || !Number.isFinite(delta)) return '';
  if (delta === 0) return '—';
  return delta > 0 ? `+${delta}` : String(delta);
}

function text(value: string) {
  return { kind: 'text', text: value } as const;
}

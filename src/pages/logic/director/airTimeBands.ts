// Shares of the air time for groups of places: which cars belong to them, what they had, who is owed most.
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector, CameraSelection } from '#common/domain/scene/autoDirector.ts';
import { isSelectionEmpty } from '#common/domain/scene/isSelectionEmpty.ts';
import { normalizePositionBands, type UsableBands } from '../race/positionBands.ts';
import { isInWorld } from './directorContext.ts';
import type { SelectionScope } from './eligibleCars.ts';

/** Over this time the shares of now outweigh those of before, in seconds. */
const SHARE_SEC = 180;

export type BandStatus = 'under' | 'on' | 'over';
/** Car index → index of its band. */
export type BandAssignment = ReadonlyMap<number, number>;

/** Null when no bands are set, or when the selection leaves them no field to choose from. */
export function activeBands({
  selection,
  selectionScope,
  favourWholeField,
  config,
}: Pick<AutoDirector, 'selection' | 'selectionScope' | 'favourWholeField' | 'config'>): UsableBands | null {
  const isWholeField =
    isSelectionEmpty(selection) ||
    (selectionScope !== 'constrain' &&
      favourWholeField &&
      selectionBiasMode(selectionScope, selection, config.selectionBias) === 'none');
  return isWholeField ? normalizePositionBands(config.positionBands) : null;
}

/** "total": a selected car always wins. */
export function selectionBiasMode(
  scope: SelectionScope,
  selection: CameraSelection,
  bias: number,
): 'total' | 'none' {
  return scope === 'favour' && !isSelectionEmpty(selection) && bias >= 1 ? 'total' : 'none';
}

/** Whether the selected cars had less of the air time than the operator wants for them. */
export function selectionShareBelowBias(
  scope: SelectionScope,
  selection: CameraSelection,
  bias: number,
  share: number,
): boolean {
  return scope === 'favour' && !isSelectionEmpty(selection) && bias > 0 && bias < 1 && share < bias;
}

/** A car stays in its band until it is more than `hysteresis` places outside. */
export function assignBands(
  cars: readonly StandingsCar[],
  { basis, bands }: UsableBands,
  previous: BandAssignment = new Map(),
  exclude: (car: StandingsCar) => boolean = () => false,
  hysteresis = 1,
): Map<number, number> {
  const assigned = new Map<number, number>();
  for (const car of cars) {
    const place = basis === 'overall' ? car.position : car.classPosition;
    const isPlace = Number.isInteger(place) && place >= 1 && place < UNCLASSIFIED;
    if (!isPlace || !isInWorld(car) || exclude(car)) continue;
    const isIn = ({ from, to }: UsableBands['bands'][number], margin = 0) =>
      place >= from - margin && (to === null || place <= to + margin);
    const before = previous.get(car.carIdx);
    const held = before === undefined ? undefined : bands[before];
    const band =
      before !== undefined && held && isIn(held, hysteresis) ? before : bands.findIndex((one) => isIn(one));
    if (band >= 0) assigned.set(car.carIdx, band);
  }
  return assigned;
}

/** The shares after some more time with a car of that band on air. */
export function updateBandShares(
  shares: readonly number[],
  onAirBand: number | null,
  elapsedMs: number,
  tauSec = SHARE_SEC,
): number[] {
  return shares.map((share, band) => bandShareEma(share, band === onAirBand, elapsedMs, tauSec));
}

export function bandShareEma(share: number, onAir: boolean, elapsedMs: number, tauSec = SHARE_SEC): number {
  if (elapsedMs <= 0) return share;
  const weight = 1 - Math.exp(-elapsedMs / (tauSec * 1000));
  return share + weight * ((onAir ? 1 : 0) - share);
}

/** The band that lacks most; null when none does. */
export function hungriestBand(
  { bands }: UsableBands,
  shares: readonly number[],
  availableBands: ReadonlySet<number>,
): number | null {
  let hungriest: number | null = null;
  let most = 0;
  for (const [band, { share }] of bands.entries()) {
    const lack = share - (shares[band] ?? 0);
    if (!availableBands.has(band) || lack <= most) continue;
    hungriest = band;
    most = lack;
  }
  return hungriest;
}

/** What the operator reads about each band. A band that was off its share stays so until it has reached it. */
export function bandStatus(
  { bands }: UsableBands,
  shares: readonly number[],
  previousStatus: readonly BandStatus[] = [],
  tolerance: (share: number) => number = bandTolerance,
): BandStatus[] {
  return bands.map(({ share: target }, band) => {
    const share = shares[band] ?? 0;
    const before = previousStatus[band];
    if (share < target - (before === 'under' ? 0 : tolerance(target))) return 'under';
    return share > target + (before === 'over' ? 0 : tolerance(target)) ? 'over' : 'on';
  });
}

export function bandTolerance(share: number): number {
  return Math.max(0.015, 0.05 * share);
}

/** Changes when the operator changes the bands: shares counted so far say nothing about the new ones. */
export function bandsSignature(bandSet: UsableBands | null): string {
  if (!bandSet) return '';
  const bands = bandSet.bands.map(({ from, to, share }) => `${from}-${to ?? 'end'}:${share}`);
  return `${bandSet.basis}|${bands.join(',')}`;
}

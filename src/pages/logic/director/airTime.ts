// Who had how much of the air time, and who is owed some.
import {
  activeBands,
  assignBands,
  bandShareEma,
  bandStatus,
  bandsSignature,
  hungriestBand,
  selectionShareBelowBias,
  updateBandShares,
} from './airTimeBands.ts';
import type { DirectorTick } from './directorTick.ts';
import type { CameraCandidate } from './scoreCameraTargets.ts';

/** Changes the memory. */
export function countAirTime(
  { memory, view, settings, onAirIdx, onAir }: DirectorTick,
  elapsedMs: number,
): void {
  memory.selectionShare = bandShareEma(memory.selectionShare, onAir?.selected ?? false, elapsedMs);
  const bandSet = activeBands(settings);
  const signature = bandsSignature(bandSet);
  if (signature !== memory.bands.signature) {
    memory.bands = { signature, shares: bandSet?.bands.map(() => 0) ?? [], status: [], cars: new Map() };
  }
  if (!bandSet) return;
  const cars = assignBands(view.standings, bandSet, memory.bands.cars);
  const onAirBand = onAirIdx === null ? null : (cars.get(onAirIdx) ?? null);
  const shares = updateBandShares(memory.bands.shares, onAirBand, elapsedMs);
  const status = bandStatus(bandSet, shares, memory.bands.status);
  memory.bands = { signature, shares, status, cars };
}

/** The chosen cars had less than the operator wants for them. */
export function isSelectionOwed({ memory, settings }: DirectorTick): boolean {
  const { selectionScope, selection, config } = settings;
  return selectionShareBelowBias(selectionScope, selection, config.selectionBias, memory.selectionShare);
}

/** The cars whose turn it is by the shares that the operator has set; all of them where nobody is owed anything. */
export function carsOwedAirTime(
  tick: DirectorTick,
  others: readonly CameraCandidate[],
): readonly CameraCandidate[] {
  const { memory, settings } = tick;
  if (isSelectionOwed(tick)) {
    const selected = others.filter((candidate) => candidate.selected);
    if (selected.length > 0) return selected;
  }
  const bandSet = activeBands(settings);
  if (!bandSet) return others;
  const bandOf = ({ carIdx }: CameraCandidate) => memory.bands.cars.get(carIdx);
  const available = new Set(others.flatMap((candidate) => bandOf(candidate) ?? []));
  const band = hungriestBand(bandSet, memory.bands.shares, available);
  return band === null ? others : others.filter((candidate) => bandOf(candidate) === band);
}

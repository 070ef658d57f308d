// What the operator sees of each car.
import type { LiveryCarStatus } from '#common/domain/bridge/liveries.ts';
import type { LiveryCarState } from './contracts.ts';
import type { LeagueCar } from './leagueLiveries.ts';
import type { CarPackResult } from './writeCarPack.ts';

/**
 * A row as it stands before the car is synced: the counts are 0 until those of countsOf are laid
 * over it. The missing count can't fall below zero, so 20 on the roster with 22 approved gives 0.
 */
export function rowOf(car: LeagueCar, known: LiveryCarState | undefined): LiveryCarStatus {
  const { league, carPath, carName, rosterCount, approvedCount, noPaint } = car;
  return {
    leagueId: league.leagueId,
    leagueName: league.name,
    carPath,
    carName,
    noPaint,
    rosterCount,
    approvedCount,
    missingCount: Math.max(0, rosterCount - approvedCount),
    ...{ written: 0, removed: 0, backedUp: 0, backupCount: 0, lastSyncAt: known?.syncedAt ?? null },
    problem: null,
    warnings: [],
  };
}

/**
 * Stands in where nothing is remembered of a car, so that its backups can still be counted and
 * restored.
 */
export const unknownCar = (carPath: string): LiveryCarState => ({
  leagueId: '',
  leagueName: '',
  carPath,
  carName: carPath,
  stateHash: '',
  files: {},
  custIds: [],
});

/** Of a car that was not asked for in this run. */
export function rememberedRow({
  leagueId,
  leagueName,
  carPath,
  carName,
  files,
  custIds,
  syncedAt,
}: LiveryCarState) {
  const written = Object.values(files);
  // A set, because a driver with several paint files counts once. With 20 drivers and 18 of them
  // in the set, 2 are missing.
  const approved = new Set(written.flatMap(({ fp, custId }) => (fp.startsWith('paint:') ? custId : [])));
  // The league's choice isn't remembered itself; one file made from the base paint is enough to
  // tell it.
  const noPaint = written.some(({ fp }) => fp.startsWith('base:')) ? ('base' as const) : ('default' as const);
  return {
    leagueId,
    leagueName,
    carPath,
    carName,
    noPaint,
    ...{
      rosterCount: custIds.length,
      approvedCount: approved.size,
      missingCount: custIds.length - approved.size,
    },
    ...{ written: 0, removed: 0, backedUp: 0, lastSyncAt: syncedAt ?? null, problem: null, warnings: [] },
  };
}

export function countsOf({
  written,
  removed,
  backedUp,
  warnings,
  failedDrivers,
  bannerFailed,
}: CarPackResult) {
  // Lists become numbers. A driver's unusable paint hides a failed banner, since a row has room
  // for one problem.
  return {
    written: written.length,
    removed: removed.length,
    backedUp: backedUp.length,
    warnings,
    problem: failedDrivers.length > 0 ? 'PAINT_UNUSABLE' : bannerFailed ? 'BANNER_FAILED' : null,
  };
}

/** Keeps the time of the last change of each driver. */
export function updateDrivers(state: LiveryCarState, { drivers }: LeagueCar, now: string) {
  const old = state.drivers ?? {};
  // Built anew from the present drivers, so those who left the car drop out.
  state.drivers = Object.fromEntries(
    state.custIds.flatMap((custId) => {
      const driver = drivers.get(custId);
      if (!driver) return [];
      const { updated, ...before } = old[custId] ?? { updated: now };
      // Compares the text, so the order of the keys matters too. A driver not seen before has
      // nothing to compare and gets the present time.
      const isSame = JSON.stringify(before) === JSON.stringify(driver);
      return [[custId, { ...driver, updated: isSame ? updated : now }]];
    }),
  );
}

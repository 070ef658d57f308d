import type { IncidentRow } from '#common/race/incidents/raceLists.ts';

/** Guests see this many of the latest. */
const MAX_INCIDENTS = 50;

/** A penalty that race control has taken back was none. */
export function relayIncidents(rows: readonly IncidentRow[]) {
  return rows
    .filter(({ isWithdrawn }) => !isWithdrawn)
    .slice(0, MAX_INCIDENTS)
    .map(toRelayIncident);
}

/** As guests of the relay room get it: no car is blamed for a caution that it may not have caused. */
export function toRelayIncident(row: IncidentRow) {
  const { id, kind, source, sessionTime, lap, simSessionNum, causedCaution, likelyCause } = row;
  const { carIdx, otherCarIdx, otherCarNumber } = row;
  return {
    id,
    kind,
    source,
    sessionTime,
    lap,
    sessionNum: simSessionNum,
    carNumber: likelyCause ? '' : row.carNumber,
    driverName: likelyCause ? 'Full-course caution' : row.driverName,
    ...(!likelyCause && carIdx >= 0 && { carIdx }),
    ...(!likelyCause && otherCarNumber && { otherCarNumber, otherCarIdx }),
    ...(causedCaution && { causedCaution }),
    ...('towed' in row && row.towed && { towed: true }),
  };
}

import type { CapturedFinish, CapturedFinishRow } from '#common/league/points/liveRound.ts';

export interface SheetRound {
  /** Tells the round from others, also when it is sent again. */
  key: string;
  label: string;
  date: string;
  subsessionId: number;
  rows: readonly object[];
}

/** A finish as sheets take it. Without a key of its own the simulator's number serves, else the label. */
export function roundForSheet(finish: CapturedFinish, roundKey = ''): SheetRound {
  const { label, capturedAt, subSessionId, rows } = finish;
  return {
    key: roundKey.trim() || (subSessionId > 0 ? String(subSessionId) : label),
    label,
    date: capturedAt,
    subsessionId: subSessionId,
    rows: rows.map(sheetRow),
  };
}

function sheetRow(row: CapturedFinishRow) {
  const { custId, carNumber, driverName, team, finishPos, startPos, lapsLed, fastestLap, dnf, dsq } = row;
  const { carClass, laps, dns } = row;
  return {
    custId: Math.max(0, custId),
    carNumber,
    driver: driverName,
    team,
    finishPos,
    startPos,
    lapsLed,
    fastestLap,
    dnf,
    dsq,
    points: null,
    ...(carClass && { carClass }),
    ...(laps !== undefined && { laps }),
    ...(dns && { dns }),
  };
}

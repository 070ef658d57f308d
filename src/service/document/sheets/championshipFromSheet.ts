// Makes a championship of what a league's spreadsheet says.
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import { entryIdForRow, nameKey } from '#common/league/points/entryIds.ts';
import { readChampionship } from '#common/league/points/readChampionship.ts';
import { SHEET_ROUND } from '#common/league/points/sheetRounds.ts';
import type {
  ChampionshipEntry,
  ChampionshipRound,
  ChampionshipStore,
  RoundRow,
} from '#common/league/points/types.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { pointsFromSheetRows } from '../import/pointsFromSheetRows.ts';
import { type SheetSnapshot, textIn } from './sheetClient.ts';

/** The sheet's drivers, rounds and points take the place of the known ones; all that a sheet doesn't tell stays. */
export function championshipFromSheet(snapshot: SheetSnapshot, known?: ChampionshipStore): ChampionshipStore {
  const base = known?.config ?? defaultChampionshipConfig();
  const field = createField(base.entries);
  for (const row of snapshot.roster.filter(isRecord)) field.enter(row, true);
  const rounds = [...groupRounds(snapshot.results.filter(isRecord))].map(([key, rows], index) =>
    roundOf(key, rows, index + 1, (row) => field.enter(row, false)),
  );

  const settings = isRecord(snapshot.settings) ? snapshot.settings : {};
  const qualifyTop = Number.parseInt(textIn(settings.qualifyTop).replace(/[^\d-]/g, ''), 10);
  const { qualifyTop: _before, ...others } = base;
  const made = {
    config: {
      ...others,
      name: textIn(settings.name).trim() || base.name || textIn(snapshot.name) || 'League',
      points: pointsFromSheetRows(Array.isArray(snapshot.points) ? snapshot.points : [], base.points),
      entries: field.entries(),
      ...(Number.isFinite(qualifyTop) && { qualifyTop }),
    },
    rounds,
  };
  // People type anything into a sheet.
  return readChampionship(made) ?? made;
}

function createField(known: readonly ChampionshipEntry[]) {
  const before = new Map(known.map((entry) => [entry.custId, entry]));
  const entries = new Map<number, ChampionshipEntry>();
  const idsByCar = new Map<string, number>();
  return {
    /** Answers the driver's entry. A roster's later line for a car counts, a result only names a car that is new. */
    enter(row: Fields, isRoster: boolean): ChampionshipEntry {
      const carNumber = textIn(row.carNumber);
      const car = carNumber.trim();
      const driverName = textIn(row.driver);
      const name = nameKey(driverName);
      const owner = entries.get(idsByCar.get(car) ?? 0);
      // Two who share a car are told apart by their names; an unknown name in a result is the car's driver.
      const isSharer =
        owner && name && nameKey(owner.displayName) !== name && (isRoster || idsByCar.has(name));
      const named = {
        custId: Math.trunc(numberIn(row.custId)),
        carNumber: isSharer ? '' : carNumber,
        driverName,
      };
      const custId = entryIdForRow(named, idsByCar);
      for (const key of [car, name]) if (key && (isRoster || !idsByCar.has(key))) idsByCar.set(key, custId);
      const known = entries.get(custId);
      if (known) return known;
      const old = before.get(custId);
      const entry = {
        ...old,
        custId,
        displayName: driverName || `#${custId}`,
        carNumber,
        team: (isRoster && textIn(row.team)) || old?.team || '',
      };
      entries.set(custId, entry);
      return entry;
    },
    entries: () => [...entries.values()],
  };
}

/** In the order in which they appear. A line that names no round is one of its own. */
function groupRounds(rows: readonly Fields[]): Map<string, Fields[]> {
  const rounds = new Map<string, Fields[]>();
  for (const row of rows) {
    const key = textIn(row.roundKey) || textIn(row.round) || `r${rounds.size + 1}`;
    const round = rounds.get(key);
    if (round) round.push(row);
    else rounds.set(key, [row]);
  }
  return rounds;
}

function roundOf(
  key: string,
  rows: readonly Fields[],
  seasonRound: number,
  entryOf: (row: Fields) => ChampionshipEntry,
): ChampionshipRound {
  const [first = {}] = rows;
  return {
    roundId: `${SHEET_ROUND}${key}`,
    label: textIn(first.round) || `Round ${seasonRound}`,
    seasonRound,
    playoffStage: null,
    multiplier: rows.map((row) => numberIn(row.multiplier)).find((factor) => factor > 0) ?? 1,
    // A sheet tells places in the whole field, and itself or the entry list who is in which class.
    rows: withClassPlaces(
      rows.map((row): RoundRow => {
        const finishPos = numberIn(row.finishPos);
        const { custId, team, ...entry } = entryOf(row);
        const carClass = textIn(row.carClass).trim() || entry.carClass;
        const carNumber = textIn(row.carNumber).trim();
        const laps = numberIn(row.laps);
        return {
          // Drivers who share a car count once for their team.
          ...(carNumber && { carNumber }),
          ...(carClass && { carClass }),
          ...(laps > 0 && { laps }),
          ...(row.dns === true && { dns: true }),
          // A sheet that doesn't tell for whom he drove then: for his team of today.
          custId,
          team: textIn(row.team).trim() || team,
          finishPos,
          classPos: finishPos,
          startPos: numberIn(row.startPos),
          lapsLed: numberIn(row.lapsLed),
          fastestLap: row.fastestLap === true,
          dnf: row.dnf === true,
          dsq: row.dsq === true,
          pointsOverride: textIn(row.points).trim() === '' ? null : numberIn(row.points),
        };
      }),
    ),
    recordedAt: textIn(first.date),
  };
}

/** 0 for what is no number. */
function numberIn(value: unknown): number {
  const number = Number(textIn(value));
  return Number.isFinite(number) ? number : 0;
}

// Makes a championship of what a league's spreadsheet says.
import { defaultChampionshipConfig } from '#common/domain/league/points.ts';
import { withClassPlaces } from '#common/league/points/classPlaces.ts';
import { type EnteredDriver, enterDrivers } from '#common/league/points/enterDrivers.ts';
import { withMissingTeams } from '#common/league/points/entrants.ts';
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
  // The new driver of a car stands in the list beside the one before him.
  field.enter(snapshot.roster.filter(isRecord).map((row) => ({ ...driverIn(row), byName: true })));
  const rounds = [...groupRounds(snapshot.results.filter(isRecord))].map(([key, rows], index) => {
    // The team of a result is that of its day.
    const drivers = field.enter(rows.map((row) => ({ ...driverIn(row), team: '' })));
    const round = roundOf(key, rows, index + 1, drivers);
    // A sheet that doesn't tell for whom he drove then: for his team of today.
    return { ...round, rows: withMissingTeams({ entries: field.entries() }, round.rows) };
  });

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

/** What the sheet doesn't tell of its drivers comes from the `known` ones. */
function createField(known: readonly ChampionshipEntry[]) {
  const before = new Map(known.map((entry) => [entry.custId, entry]));
  let entries: ChampionshipEntry[] = [];
  return {
    /** Answers the entry of each of these drivers. */
    enter(drivers: readonly EnteredDriver[]): ChampionshipEntry[] {
      const entered = enterDrivers(entries, drivers);
      entries = entered.entries.map((entry) => {
        const old = before.get(entry.custId);
        return { ...old, ...entry, team: entry.team || old?.team || '' };
      });
      const byId = new Map(entries.map((entry) => [entry.custId, entry]));
      return entered.ids.flatMap((custId) => byId.get(custId) ?? []);
    },
    entries: () => entries,
  };
}

function driverIn(row: Fields): EnteredDriver {
  return {
    custId: Math.trunc(numberIn(row.custId)),
    carNumber: textIn(row.carNumber),
    driverName: textIn(row.driver),
    carClass: textIn(row.carClass).trim(),
    team: textIn(row.team),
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
  /** Of each row's driver. */
  entries: readonly ChampionshipEntry[],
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
      rows.map((row, index): RoundRow => {
        const finishPos = numberIn(row.finishPos);
        const entry = entries[index];
        const carClass = textIn(row.carClass).trim() || entry?.carClass;
        const carNumber = textIn(row.carNumber).trim();
        const laps = numberIn(row.laps);
        return {
          // Drivers who share a car count once for their team.
          ...(carNumber && { carNumber }),
          ...(carClass && { carClass }),
          ...(laps > 0 && { laps }),
          ...(row.dns === true && { dns: true }),
          custId: entry?.custId ?? 0,
          team: textIn(row.team).trim(),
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

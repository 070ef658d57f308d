// The board of the pit stops that belong to one run of stops.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitCycleView, PitLogEntry } from '#common/domain/live/raceRecords.ts';
import type { StayedOut } from '#common/domain/scene/stayedOut.ts';
import { splitSeconds } from '#common/lib/seconds.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { initialOf, splitDriverName } from '#common/race/driverNames.ts';

export interface PitStopRow {
  key: string;
  carIdx: number;
  carNumber: string;
  name: string;
  classColor: string | null;
  /** Made under green. */
  green: boolean;
  /** Empty when the time wasn't measured. */
  value: string;
  best: boolean;
}

export interface PitStopsInput {
  pitLog: readonly PitLogEntry[] | null;
  pitCycle: PitCycleView | null;
  cars: readonly StandingsCar[];
  cfg: Pick<StayedOut, 'maxRows' | 'greenOnly' | 'stopsMetric'>;
  decimals: number;
  /** See `useNamesakes`. */
  hasNamesake: (driverName: string) => boolean;
}

/** Without a run of stops: the latest ones of the race. `green`: all of them were made under green. */
export function pitStopRows({ pitLog, pitCycle, cars, cfg, decimals, hasNamesake }: PitStopsInput): {
  rows: PitStopRow[];
  green: boolean;
} {
  const maxRows = Math.max(1, Math.floor(cfg.maxRows));
  // Closing a run counts its number up once more.
  const cycleSeq = pitCycle && (pitCycle.state === 'closed' ? pitCycle.seq - 1 : pitCycle.seq);
  const stops = (pitLog ?? []).filter(
    (entry) => (cycleSeq === null || entry.cycleSeq === cycleSeq) && (entry.green || !cfg.greenOnly),
  );
  const shown = stops.slice(-maxRows);
  const metricOf = ({ boxSec, laneSec }: PitLogEntry) => {
    const sec = cfg.stopsMetric === 'boxTime' ? boxSec : laneSec;
    return sec !== null && Number.isFinite(sec) && sec >= 0 ? sec : null;
  };
  const best = Math.min(...(cycleSeq === null ? shown : stops).flatMap((entry) => metricOf(entry) ?? []));
  const rows = shown.map((entry): PitStopRow => {
    const car = carByIdx(cars, entry.carIdx);
    const sec = metricOf(entry);
    const value = sec !== null && cfg.stopsMetric === 'laneDelta' ? Math.max(0, sec - best) : sec;
    return {
      key: `${entry.carIdx}:${entry.entryLap}`,
      carIdx: entry.carIdx,
      carNumber: car?.carNumber ?? entry.carNumber,
      name: boardName(car?.driverName ?? '', hasNamesake),
      classColor: car?.classColor ?? null,
      green: entry.green,
      value: stopText(value, cfg.stopsMetric, decimals),
      best: sec !== null && sec - best < 1e-6,
    };
  });
  // A run of stops that began under green may have ended under caution.
  return { rows, green: rows.length > 0 && rows.every((row) => row.green) };
}

/** "MOLEN", also for "Kim van der Molen Jr"; beside a namesake "K. MOLEN". */
export function boardName(driverName: string, hasNamesake: (driverName: string) => boolean): string {
  const { first, core } = splitDriverName(driverName);
  const initial = initialOf(first);
  return (initial && hasNamesake(driverName) ? `${initial}. ${core}` : core).toUpperCase();
}

/** A time, or what was lost to the best stop: "+0.8". */
export function stopText(sec: number | null, metric: StayedOut['stopsMetric'], decimals: number): string {
  if (sec === null || metric !== 'laneDelta') return pitTimeText(sec, decimals);
  return formatDelta(sec, decimals);
}

/** ":19.8", from a minute "1:05.3"; empty without a time. */
export function pitTimeText(sec: number | null | undefined, decimals = 1): string {
  if (typeof sec !== 'number' || !Number.isFinite(sec) || sec < 0) return '';
  const digits = Math.min(3, Math.max(0, Math.round(decimals)));
  const { minutes, seconds } = splitSeconds(sec, digits);
  return `${minutes || ''}:${seconds.padStart(digits > 0 ? digits + 3 : 2, '0')}`;
}

// Makes our records from the simulator's web data, whose places count from 0 and whose times are in 1/10000 s.
import type { LapChartDriver } from '#common/domain/lapChart.ts';
import type { CareerEntry, RecentFormEntry } from '#common/domain/live/payloads.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { numberOf, recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import type {
  EventLogEntry,
  GridInversion,
  LeagueSeason,
  LeagueSessionRow,
  LeagueStandingsRow,
  OfficialResultRow,
  OfficialResults,
  SeasonStandingsRow,
  SeriesSeason,
  SimLeagueMember,
} from './contracts.ts';

/**
 * Turns loosely typed replies of the web data into the records that the rest of the service works
 * with. The functions fetch nothing and keep no state: each takes a reply, or rows of one, and
 * they share the small converters below and those of `fields.ts`. Plain records are converted
 * field by field. Where a wrong number would mislead, as in lap charts, inversions and splits, the
 * values are checked first, and what doesn't fit is left out or answered with null.
 */
const TICKS_PER_SEC = 10_000;
/**
 * Only for replies that count from 0, where 0 is first place and becomes 1. Standings and recent
 * races are read without it.
 */
const placeOf = (value: unknown) => numberOf(value) + 1;
/**
 * Empty text becomes null too, so callers have one case for "not given".
 */
const textOrNull = (value: unknown) => textOf(value) || null;

export function readResults(reply: Fields): OfficialResults {
  const sessions = recordsOf(reply.session_results);
  // Takes the first session with "race" in its type name, or in its own name where the type is
  // empty. If none matches, the last session's rows are used.
  const race = sessions.find((session) =>
    /race/i.test(textOf(session.simsession_type_name) || textOf(session.simsession_name)),
  );
  return {
    subsessionId: numberOf(reply.subsession_id),
    eventType: textOf(reply.event_type_name),
    track: textOf(recordOf(reply.track).track_name),
    laps: numberOf(reply.event_laps_complete),
    strengthOfField: numberOf(reply.event_strength_of_field),
    numCautions: numberOf(reply.num_cautions),
    numLeadChanges: numberOf(reply.num_lead_changes),
    numDrivers: numberOf(reply.num_drivers),
    rows: recordsOf((race ?? sessions.at(-1))?.results).map(readResultRow),
  };
}

function readResultRow(row: Fields): OfficialResultRow {
  // Zero or less stands for no timed lap and becomes null, so that it can't pass for the fastest.
  // 912345 gives 91.2345 s.
  const best = numberOf(row.best_lap_time);
  return {
    custId: numberOf(row.cust_id),
    name: textOf(row.display_name),
    finishPos: placeOf(row.finish_position),
    finishPosInClass: placeOf(row.finish_position_in_class),
    startPos: placeOf(row.starting_position),
    incidents: numberOf(row.incidents),
    champPoints: numberOf(row.champ_points),
    lapsComplete: numberOf(row.laps_complete),
    lapsLed: numberOf(row.laps_lead),
    bestLapSec: best > 0 ? best / TICKS_PER_SEC : null,
    carClass: textOf(row.car_class_name),
    status: textOf(row.reason_out),
  };
}

export function readEvent(row: Fields): EventLogEntry {
  return {
    lap: numberOf(row.lap_number),
    sessionTimeSec: numberOf(row.session_time) / TICKS_PER_SEC,
    code: numberOf(row.event_code),
    description: textOf(row.description),
    message: textOf(row.message),
    driver: textOf(row.display_name),
  };
}

/** One line a car, also where drivers share it: it has the name of who drove it last. */
export function readLapChart(rows: readonly Fields[]): LapChartDriver[] {
  const cars = new Map<string | number, { last: LapChartDriver; laps: LapChartDriver['laps'][number][] }>();
  for (const { cust_id: custId, lap_number: lap, lap_position: pos, ...row } of rows) {
    // Skips a row unless all three are whole numbers in range. Lap 0 is allowed, while ids and
    // positions start at 1.
    if (!isWholeWithin(custId, 1) || !isWholeWithin(lap, 0) || !isWholeWithin(pos, 1)) continue;
    const carNumber = textOf(row.car_number);
    const driver = { custId, name: textOf(row.display_name), carNumber, laps: [{ lap, pos }] };
    // Drivers who share a car meet under its number; without a number each driver has a line.
    // Numbers are text and ids are numeric, so car "12" and driver 12 stay apart in the Map.
    const key = carNumber || custId;
    const car = cars.get(key) ?? { last: driver, laps: [] };
    car.laps.push({ lap, pos });
    // `last.laps` holds just the lap its driver was taken from, so this finds the latest lap
    // whatever the order of the rows. Driver A on lap 1, B on lap 3 and A on lap 2 leave B as
    // `last`; on equal laps the later row wins.
    if (lap >= (car.last.laps[0]?.lap ?? 0)) car.last = driver;
    cars.set(key, car);
  }
  // The car's collected laps replace that single one, in order of lap.
  return [...cars.values()].map(({ last, laps }) => ({ ...last, laps: laps.sort((a, b) => a.lap - b.lap) }));
}

/** Null when it is about another session, or doesn't say. */
export function readInversion(reply: Fields, subSessionId: number): GridInversion | null {
  const { heat_num_position_to_invert: heat, main_num_position_to_invert: feature } = recordOf(
    reply.heat_ses_info,
  );
  // `Number.isFinite` converts nothing, so "8" as text is refused. 0 is a valid count: nothing is
  // turned round.
  const isCount = (value: unknown): value is number => Number.isFinite(value) && Number(value) >= 0;
  if (reply.subsession_id !== subSessionId || !isCount(heat) || !isCount(feature)) return null;
  return { heat: Math.floor(heat), feature: Math.floor(feature) };
}

/** Null when the event wasn't split. */
export function readSplit(reply: Fields, asked: number): { split: number; total: number } | null {
  const all = Array.isArray(reply.associated_subsession_ids) ? reply.associated_subsession_ids : [];
  // `indexOf` gives -1 for an id that isn't listed, which makes `split` 0 and the answer null. 502
  // in [501, 502, 503] is split 2 of 3.
  const split = all.indexOf(reply.subsession_id ?? asked) + 1;
  return all.length > 1 && split > 0 ? { split, total: all.length } : null;
}

/** Of the series that are being raced, by their id. */
export function readSeasons(reply: unknown): Map<number, SeriesSeason> {
  // Seasons without a series id are dropped, as they would have no key. If two active ones share a
  // series, the later replaces the earlier in the Map.
  const active = recordsOf(reply).filter((season) => season.active === true && season.series_id);
  return new Map(
    active.map((season) => [
      numberOf(season.series_id),
      {
        ...readLeagueSeason(season),
        carClassIds: Array.isArray(season.car_class_ids) ? season.car_class_ids.filter(Number.isFinite) : [],
      },
    ]),
  );
}

/**
 * The part that both kinds of season share; `readSeasons` adds the car classes to it.
 */
export function readLeagueSeason(season: Fields): LeagueSeason {
  return { seasonId: numberOf(season.season_id), seasonName: textOf(season.season_name) };
}

export function readSeriesStanding(row: Fields): SeasonStandingsRow {
  return {
    rank: numberOf(row.rank),
    custId: numberOf(row.cust_id),
    name: textOf(row.display_name),
    points: numberOf(row.points),
    wins: numberOf(row.wins),
    starts: numberOf(row.starts),
    poles: numberOf(row.poles),
  };
}

export function readLeagueStanding(row: Fields): LeagueStandingsRow {
  // Either the name itself or a record with the name and id. Only the record can give a `custId`,
  // and an id of 0 becomes null.
  const { driver } = row;
  return {
    position: numberOf(row.position),
    driver: textOf(driver) || textOf(recordOf(driver).display_name),
    custId: numberOf(recordOf(driver).cust_id) || null,
    carNumber: textOrNull(row.car_number),
    wins: numberOf(row.wins),
    points: numberOf(row.total_points),
  };
}

export function readLeagueSessions(rows: readonly Fields[]): LeagueSessionRow[] {
  return rows.flatMap((row) => {
    const { session_id: sessionId, subsession_id: subsessionId, heat_ses_info: heat } = row;
    // A session without a usable id is dropped, while a missing subsession id only becomes null.
    if (!isWholeWithin(sessionId, 1)) return [];
    return {
      sessionId,
      subsessionId: isWholeWithin(subsessionId, 1) ? subsessionId : null,
      launchAt: textOrNull(row.launch_at),
      name: textOf(row.session_name),
      track: textOf(row.track_name),
      heat: isRecord(heat) ? heat : null,
    };
  });
}

export function readLeagueMember(member: Fields): SimLeagueMember {
  return {
    custId: numberOf(member.cust_id),
    displayName: textOf(member.display_name),
    carNumber: textOrNull(member.car_number),
    nickName: textOrNull(member.nick_name),
  };
}

export function readRecentRace(race: Fields): RecentFormEntry {
  return {
    // These places count from 1.
    finish: numberOf(race.finish_position),
    start: numberOf(race.start_position),
    incidents: numberOf(race.incidents),
    irDelta: numberOf(race.newi_rating) - numberOf(race.oldi_rating),
    series: textOf(race.series_name),
    track: textOf(recordOf(race.track).track_name),
  };
}

/** What graphics show of it: every page gets these lines for the whole field. */
export function readCareer(line: Fields): CareerEntry {
  // Lines without starts pass through here; the driver context resolver filters them out.
  return {
    category: textOf(line.category),
    starts: numberOf(line.starts),
    wins: numberOf(line.wins),
    top5: numberOf(line.top5),
    poles: numberOf(line.poles),
    avgFinish: numberOf(line.avg_finish_position),
  };
}

// The event as the session text tells it: track, sessions with their results, drivers.

import { countryIsoCode } from '#common/domain/countries.ts';
import type { SessionKind } from '#common/domain/enums.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { RawFrame, RawIdentity, RawResultBlock, RawResultRow } from '../types.ts';
import type { PaintedCar } from './carRenderUrl.ts';
import { listOf, numberOf, type SessionSection, sectionOf, textOf } from './sessionText.ts';

/**
 * One session of the event with its result rows, already joined to the drivers. `keepDrivers`
 * matches sessions by their index in the list, so the order of the text has to stay as it is.
 */
export interface EventSession {
  block: RawResultBlock;
  isOfficial: boolean;
  simStats: RawFrame['simStats'];
}

export interface EventInfo {
  /** What holds in every session. */
  state: Partial<SimState>;
  /**
   * In the order of the text. `readFrame` picks the running one by its `sessionNum`, not by its
   * index.
   */
  sessions: EventSession[];
  /**
   * The very same block objects that `sessions` holds, so a change to one shows in both.
   */
  blocks: RawResultBlock[];
  /**
   * Places count from 1 and 0 means none: a `Position` of 0 in the text becomes place 1, a missing
   * one becomes -1 + 1 = 0.
   */
  qualifying: RawFrame['qualifying'];
  drivers: RawIdentity[];
  /** Car number as shown → as camera commands take it. */
  commandNumbers: ReadonlyMap<string, number>;
  /**
   * Null when the text gives no index or a negative one. `readFrame` passes it on only while the
   * cars are pacing.
   */
  paceCarIdx: number | null;
  /** First letters of the tyre compounds; empty when there is only one. */
  tyres: string[];
}

/**
 * Null when the text lacks the event or its drivers. Give it `known` drivers that still hold: paints are slow to find.
 * `before`: what the last text told.
 */
export function readEvent(
  text: SessionSection,
  paintUrl: (car: PaintedCar) => string | null,
  known?: RawIdentity[],
  before?: EventInfo | null,
): EventInfo | null {
  const weekend = sectionOf(text, 'WeekendInfo');
  const driverInfo = sectionOf(text, 'DriverInfo');
  // Spectators and the pace car are dropped here, so they count neither as drivers nor as a class,
  // and result rows that point to them find nobody.
  const entries = listOf(driverInfo, 'Drivers').filter(
    (entry) => numberOf(entry, 'IsSpectator') !== 1 && numberOf(entry, 'CarIsPaceCar') !== 1,
  );
  // Tests the unfiltered list: a text that lists only a pace car or spectators is still an event,
  // with an empty field.
  if (!weekend || !driverInfo || listOf(driverInfo, 'Drivers').length === 0) return null;

  const isTeamEvent = numberOf(weekend, 'TeamRacing') === 1;
  // Counts distinct class ids among the racing entries. With a single class, `readDriver` leaves
  // the class name blank.
  const isMultiClass = new Set(entries.map((entry) => numberOf(entry, 'CarClassID'))).size > 1;
  // Known drivers are taken over as they are, so `paintUrl` is not called for them and none of
  // their fields is read again. The caller must therefore pass them only while the driver section
  // is unchanged.
  const drivers = known ?? entries.map((entry) => readDriver(entry, isTeamEvent, isMultiClass, paintUrl));
  // Result rows carry just a car index, so names, numbers and classes come from this map.
  const byCar = new Map(drivers.map((driver) => [driver.carIdx, driver]));
  // Runs after the rows are joined to the present drivers, because it compares those finished rows
  // with the ones of the last text.
  const sessions = keepDrivers(
    listOf(sectionOf(text, 'SessionInfo'), 'Sessions').map((session) => readSession(session, byCar)),
    before?.sessions ?? [],
  );
  // The index in this list is the compound number that the telemetry gives for a car, so entries
  // must not be sorted or filtered. With "Hard" and "Wet" compound 1 is "W".
  const tyres = listOf(driverInfo, 'DriverTires').map((tyre) => textOf(tyre, 'TireCompoundType').charAt(0));
  return {
    state: {
      ...readWeekend(weekend),
      ...readPlaces(text),
      raceAdmin: adminWord(driverInfo),
      teamRacing: isTeamEvent,
    },
    sessions,
    blocks: sessions.map((session) => session.block),
    qualifying: listOf(sectionOf(text, 'QualifyResultsInfo'), 'Results').map((row) => ({
      carIdx: numberOf(row, 'CarIdx') ?? -1,
      place: (numberOf(row, 'Position') ?? -1) + 1,
      classPlace: (numberOf(row, 'ClassPosition') ?? -1) + 1,
      bestSec: positive(numberOf(row, 'FastestTime')),
    })),
    drivers,
    commandNumbers: new Map(
      entries.flatMap((entry) => {
        // The raw number is preferred because it can differ from the shown one: a car shown as
        // "03" may have 2003. The shown number serves only when the raw one is missing.
        const number = numberOf(entry, 'CarNumberRaw') ?? numberOf(entry, 'CarNumber');
        // An entry without any usable number gets no key, so a camera command for it finds
        // nothing.
        return number === null ? [] : [[textOf(entry, 'CarNumber'), number]];
      }),
    ),
    paceCarIdx: notNegative(numberOf(driverInfo, 'PaceCarIdx')),
    tyres: tyres.length > 1 ? tyres : [],
  };
}

/**
 * Ids that are missing become 0, while measures that are missing stay null. The category is split
 * where a small letter meets a capital: "DirtOval" becomes "Dirt Oval".
 */
function readWeekend(weekend: SessionSection): Partial<SimState> {
  const count = (key: string) => numberOf(weekend, key) ?? 0;
  // Multiplied by 1000 and rounded to whole metres: 2.4 gives 2400.
  const length = numberOf(weekend, 'TrackLength');
  // An empty configuration adds nothing to the track name, not even the dash.
  const config = textOf(weekend, 'TrackConfigName');
  return {
    subSessionId: count('SubSessionID'),
    seriesId: count('SeriesID'),
    weekendLeagueId: count('LeagueID'),
    trackId: count('TrackID'),
    trackName: textOf(weekend, 'TrackDisplayName') + (config && ` - ${config}`),
    trackType: textOf(weekend, 'TrackType'),
    trackCategory: textOf(weekend, 'Category').replace(/(?<=[a-z])(?=[A-Z])/g, ' '),
    trackCity: textOf(weekend, 'TrackCity'),
    trackCountry: textOf(weekend, 'TrackCountry'),
    trackNumTurns: numberOf(weekend, 'TrackNumTurns'),
    trackLengthM: length === null ? null : Math.round(length * 1000),
    maxDriversPerCar: count('MaxDrivers'),
    standingStart: numberOf(sectionOf(weekend, 'WeekendOptions'), 'StandingStart') === 1,
  };
}

function readPlaces(text: SessionSection): Partial<SimState> {
  return {
    cameraGroups: listOf(sectionOf(text, 'CameraInfo'), 'Groups').map((group) => ({
      num: numberOf(group, 'GroupNum') ?? 0,
      name: textOf(group, 'GroupName'),
    })),
    sectorStartPct: listOf(sectionOf(text, 'SplitTimeInfo'), 'Sectors').map(
      (sector) => numberOf(sector, 'SectorStartPct') ?? 0,
    ),
  };
}

/**
 * Three answers, since a text that doesn't say must not be taken for a no. Any number other than 1
 * is a no.
 */
function adminWord(driverInfo: SessionSection): string {
  const isAdmin = numberOf(driverInfo, 'DriverIsAdmin');
  if (isAdmin === null) return 'unknown';
  return isAdmin === 1 ? 'yes' : 'no';
}

/**
 * Builds the identity that result rows and telemetry cars share. Unknown ids become 0, whereas
 * ratings and lap times of 0 or less become null. The country comes from the flair, and from the
 * club only if the flair names none. In a team event the incidents are those of the team.
 */
function readDriver(
  entry: SessionSection,
  isTeamEvent: boolean,
  isMultiClass: boolean,
  paintUrl: (car: PaintedCar) => string | null,
): RawIdentity {
  const count = (key: string) => numberOf(entry, key) ?? 0;
  const carNumber = textOf(entry, 'CarNumber');
  const carPath = textOf(entry, 'CarPath');
  return {
    carIdx: count('CarIdx'),
    carNumber,
    driverName: textOf(entry, 'UserName'),
    custId: Math.max(0, count('UserID')),
    teamName: isTeamEvent ? textOf(entry, 'TeamName') : null,
    carId: count('CarID'),
    carPath,
    paintUrl: paintUrl({
      carPath,
      userId: count('UserID'),
      teamId: count('TeamID'),
      clubId: count('ClubID'),
      carNumber,
      carDesignStr: textOf(entry, 'CarDesignStr'),
      carNumberDesignStr: textOf(entry, 'CarNumberDesignStr'),
      carSponsor1: count('CarSponsor_1'),
      carSponsor2: count('CarSponsor_2'),
    }),
    classId: count('CarClassID'),
    className: isMultiClass ? textOf(entry, 'CarClassShortName') : '',
    classColor: colorOf(textOf(entry, 'CarClassColor')),
    classLapSec: positive(numberOf(entry, 'CarClassEstLapTime')),
    iRating: positive(numberOf(entry, 'IRating')),
    licString: textOf(entry, 'LicString') || null,
    country:
      (
        countryIsoCode(textOf(entry, 'FlairName')) ?? countryIsoCode(textOf(entry, 'ClubName'))
      )?.toUpperCase() ?? null,
    incidentCount: numberOf(entry, isTeamEvent ? 'TeamIncidentCount' : 'CurDriverIncidentCount'),
  };
}

/** "0xffda59"; white where the simulator names no colour. */
function colorOf(text: string): string {
  // Leading zeros may be missing, so the digits are padded on the left: "0xff" becomes "#0000ff".
  // Padding on the right would turn blue into red.
  return /^0x[0-9a-f]{1,6}$/i.test(text) ? `#${text.slice(2).toLowerCase().padStart(6, '0')}` : '#ffffff';
}

/**
 * Looked up by the first word that occurs anywhere in the session type, so "Lone Qualify" is
 * qualifying. A warmup counts as practice here and is told apart by the block's own `warmup`
 * field.
 */
const sessionKinds: readonly (readonly [word: string, kind: SessionKind])[] = [
  ['Race', 'race'],
  ['Qualify', 'qualifying'],
  ['Practice', 'practice'],
  ['Testing', 'practice'],
  ['Warmup', 'practice'],
];

/**
 * Rows whose car is not among the drivers are left out, so a block can hold fewer rows than the
 * text.
 */
function readSession(session: SessionSection, drivers: ReadonlyMap<number, RawIdentity>): EventSession {
  const type = textOf(session, 'SessionType');
  // A negative count means that there is none yet and becomes null; 0 is a real count and stays.
  const stats = {
    leadChanges: notNegative(numberOf(session, 'ResultsNumLeadChanges')),
    cautionFlags: notNegative(numberOf(session, 'ResultsNumCautionFlags')),
    cautionLaps: notNegative(numberOf(session, 'ResultsNumCautionLaps')),
  };
  return {
    block: {
      sessionNum: numberOf(session, 'SessionNum') ?? 0,
      name: textOf(session, 'SessionName'),
      subType: textOf(session, 'SessionSubType'),
      kind: sessionKinds.find(([word]) => type.includes(word))?.[1] ?? 'unknown',
      warmup: type.includes('Warmup'),
      rows: listOf(session, 'ResultsPositions').flatMap((row) => readRow(row, drivers) ?? []),
    },
    isOfficial: numberOf(session, 'ResultsOfficial') === 1,
    simStats: stats,
  };
}

/** The text lists who sits in each car now: results of a session that is over keep the drivers who were in it then. */
function keepDrivers(sessions: readonly EventSession[], before: readonly EventSession[]): EventSession[] {
  // The rows in `before` went through this function themselves, so a kept name passes on from text
  // to text for as long as the result stays the same.
  return sessions.map((session, index) => {
    // A session is over once a later one has results. The last session with rows is never over by
    // this rule and shows the present drivers.
    const isOver = sessions.slice(index + 1).some(({ block }) => block.rows.length > 0);
    // A session that the last text didn't have gives an empty map, and is then returned untouched.
    const known = new Map(before[index]?.block.rows.map((row) => [row.carIdx, row]));
    if (!isOver || known.size === 0) return session;
    const rows = session.block.rows.map((row) => {
      const old = known.get(row.carIdx);
      // A result that changed, or that is new, belongs to what the text says now.
      if (!old || !isSameResult(old, row)) return row;
      // The present driver's country is taken out first. Otherwise it would stay beside the old
      // name whenever the old row has no country.
      const { country: _, ...result } = row;
      const { custId, driverName, country } = old;
      return { ...result, custId, driverName, ...(country && { country }) };
    });
    return { ...session, block: { ...session.block, rows } };
  });
}

function isSameResult(a: RawResultRow, b: RawResultRow): boolean {
  // The car number is part of the comparison because an index alone doesn't prove that it is still
  // the same entry.
  const same = ['carNumber', 'position', 'lapsComplete', 'bestLapTimeSec', 'timeSec'] as const;
  return same.every((key) => a[key] === b[key]);
}

/**
 * The two positions count differently in the text: `Position` is used as it stands,
 * `ClassPosition` starts at 0 and gets 1 added. A missing one ends as 0 in both cases.
 */
function readRow(row: SessionSection, drivers: ReadonlyMap<number, RawIdentity>): RawResultRow | null {
  const driver = drivers.get(numberOf(row, 'CarIdx') ?? -1);
  if (!driver) return null;
  const { carIdx, custId, country, carNumber, driverName, teamName, classId, className, classColor } = driver;
  const reason = textOf(row, 'ReasonOutStr');
  return {
    carIdx,
    custId,
    ...(country && { country }),
    carNumber,
    driverName,
    ...(teamName && { teamName }),
    classId,
    className,
    classColor,
    position: numberOf(row, 'Position') ?? 0,
    classPosition: (numberOf(row, 'ClassPosition') ?? -1) + 1,
    lapsComplete: Math.max(0, numberOf(row, 'LapsComplete') ?? 0),
    bestLapTimeSec: positive(numberOf(row, 'FastestTime')),
    timeSec: notNegative(numberOf(row, 'Time')),
    lastSec: positive(numberOf(row, 'LastTime')),
    bestLapNum: positive(numberOf(row, 'FastestLap')),
    dsq: reason === 'Disqualified',
    disconnected: reason === 'Disconnected',
  };
}

/**
 * For lap times and lap numbers, where 0 or less means that there is none.
 */
const positive = (value: number | null) => (value !== null && value > 0 ? value : null);
/**
 * For values where 0 is a real answer, such as a time or a count of cautions.
 */
const notNegative = (value: number | null) => (value !== null && value >= 0 ? value : null);

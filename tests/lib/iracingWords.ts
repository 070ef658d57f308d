// A frame of a race in iRacing's words: its variables, and the text that tells of the event.
import type { RawCar, RawFrame, RawResultBlock } from '../../src/service/sim/types.ts';

/**
 * One value for what concerns the session, `CARS` values for what concerns cars. `IracingImage`
 * lays them out in the order of the keys.
 */
export type Variables = Record<string, readonly number[]>;

/** Variables of all cars have this many values, whatever the field. */
const CARS = 64;

/**
 * The simulator's number is the index less one: "not-in-world" is -1 and "on-track" is 3.
 */
const locs = ['not-in-world', 'off-track', 'in-pit-stall', 'approaching-pits', 'on-track'];
const phases = { unknown: 0, pre: 3, racing: 4, checkered: 5, cooldown: 6 };
/**
 * Each flag has a bit of its own, apart from those of the lights and `ONE_TO_GREEN`, so that one
 * number can hold all three.
 */
const flags = { none: 0, green: 0x4, yellow: 0x8, red: 0x10, white: 0x2, checkered: 0x1, caution: 0x4000 };
const lights = { none: 0, ready: 0x20000000, set: 0x40000000, go: 0x80000000 };
const carFlags = { none: 0, blue: 0x20, black: 0x10000, dsq: 0x20000, warning: 0x80000, meatball: 0x100000 };
const ONE_TO_GREEN = 0x200;
/**
 * Written for both lap counts when the state knows none, as `NO_TIME_LIMIT` is for the time that
 * remains.
 */
const NO_LAP_LIMIT = 32767;
const NO_TIME_LIMIT = 604_800;
/** The compounds of every car, in the simulator's order. */
const tyres = ['Hard', 'Medium', 'Wet'];
const types = { practice: 'Practice', qualifying: 'Lone Qualify', race: 'Race', unknown: '' };

export function iracingVariables({ state, cars }: RawFrame): Variables {
  // Values go by `carIdx`, not by the order of `cars`: with cars 3 and 7 alone, places 3 and 7 are
  // filled and the other 62 hold `none`. A car whose value is null gets `none` too, while a real 0
  // stays. Every `carIdx` must be below `CARS`, or the list grows longer than the rest.
  const each = (read: (car: RawCar) => number | null, none = -1) => {
    const values = new Array<number>(CARS).fill(none);
    for (const car of cars) values[car.who.carIdx] = read(car) ?? none;
    return values;
  };
  const { flag = 'none', startLight = 'none', replay } = state;
  // Bitwise operators give signed numbers, so "go" would turn negative; `>>> 0` makes it
  // 2147483648 again, as an unsigned field needs. `PaceMode` is left out altogether when unknown,
  // because spreading `false` adds no key. Units change on the way: a wind of 36 km/h is written
  // as 10 m/s, and 180 degrees as pi. Without a replay the speed is 1 and nothing counts as
  // playing.
  return {
    SessionTime: [state.sessionTime ?? 0],
    SessionNum: [state.sessionNum ?? 0],
    SessionState: [phases[state.racePhase ?? 'unknown']],
    SessionFlags: [(flags[flag] | lights[startLight] | (state.oneToGreen ? ONE_TO_GREEN : 0)) >>> 0],
    SessionLapsTotal: [state.sessionLapsTotal ?? NO_LAP_LIMIT],
    SessionLapsRemainEx: [state.sessionLapsRemaining ?? NO_LAP_LIMIT],
    SessionTimeRemain: [state.sessionTimeRemainingSec ?? NO_TIME_LIMIT],
    ...(state.paceMode != null && { PaceMode: [state.paceMode] }),
    TrackTempCrew: [state.trackTempC ?? 0],
    AirTemp: [state.airTempC ?? 0],
    TrackWetness: [state.trackWetness ?? 0],
    Skies: [state.skies ?? 0],
    FogLevel: [state.fogLevel ?? 0],
    RelativeHumidity: [state.relativeHumidity ?? 0],
    SolarAltitude: [state.solarAltitudeRad ?? 0],
    Precipitation: [state.precipitation ?? 0],
    WeatherDeclaredWet: [state.weatherDeclaredWet ? 1 : 0],
    WindVel: [(state.windSpeedKph ?? 0) / 3.6],
    WindDir: [((state.windDirDeg ?? 0) * Math.PI) / 180],
    CamCarIdx: [state.focusedCarIdx ?? -1],
    CamGroupNumber: [state.camGroupNumber ?? -1],
    CamCameraState: [state.camCameraState ?? 0],
    RadioTransmitCarIdx: [state.radioTransmitCarIdx ?? -1],
    ReplayPlaySpeed: [replay?.speed ?? 1],
    ReplayFrameNum: [replay?.frame ?? 0],
    ReplayFrameNumEnd: [replay?.framesToLive ?? 0],
    IsReplayPlaying: [replay && replay.state !== 'live' ? 1 : 0],
    CarIdxTrackSurface: each(({ loc }) => locs.indexOf(loc) - 1),
    CarIdxLapDistPct: each(({ pct }) => pct),
    CarIdxLapCompleted: each(({ laps }) => laps),
    CarIdxPosition: each(({ place }) => place, 0),
    CarIdxClassPosition: each(({ classPlace }) => classPlace, 0),
    CarIdxF2Time: each(({ gapSec }) => gapSec, 0),
    CarIdxEstTime: each(({ intoLapSec }) => intoLapSec),
    CarIdxLastLapTime: each(({ lastSec }) => lastSec),
    CarIdxBestLapTime: each(({ bestSec }) => bestSec),
    CarIdxBestLapNum: each(({ bestLapNum }) => bestLapNum),
    CarIdxOnPitRoad: each(({ onPitRoad }) => (onPitRoad ? 1 : 0), 0),
    CarIdxSessionFlags: each(({ flag }) => carFlags[flag], 0),
    CarIdxPaceFlags: each(({ paceFlags }) => paceFlags),
    CarIdxPaceLine: each(({ paceLine }) => paceLine),
    CarIdxPaceRow: each(({ paceRow }) => paceRow),
    CarIdxTrackSurfaceMaterial: each(({ surface }) => surface),
    CarIdxSteer: each(({ steerRad }) => steerRad, 0),
    CarIdxGear: each(({ gear }) => gear),
    CarIdxRPM: each(({ rpm }) => rpm),
    CarIdxTireCompound: each(({ tyre }) => tyreIndex(tyre)),
    CarIdxQualTireCompound: each(({ qualTyre }) => tyreIndex(qualTyre)),
    CarIdxFastRepairsUsed: each(({ fastRepairs }) => fastRepairs, 0),
  };
}

/**
 * Goes by the first letter: "M" gives 1. Null or a letter that no compound begins with gives -1,
 * the same as for a car that isn't there.
 */
const tyreIndex = (letter: string | null) => tyres.findIndex((tyre) => tyre.charAt(0) === letter);

/**
 * The indentation inside the templates is part of the text: it decides which key a line belongs
 * to, so these strings can't be reindented with the code.
 */
export function iracingText({ state, cars, blocks, qualifying, simStats }: RawFrame): string {
  // "Some Park - Oval" gives the track "Some Park" and the configuration "Oval". A name without
  // the dash leaves the configuration empty.
  const [track = '', config = ''] = (state.trackName ?? '').split(' - ');
  // Lead changes and cautions are known for the running session, so the other blocks get null and
  // write -1. Whether results are official is told alike for every block.
  const sessions = blocks.map((block) =>
    sessionText(
      block,
      state.resultsOfficial ?? false,
      block.sessionNum === state.sessionNum ? simStats : null,
    ),
  );
  // The number stands in quotes so that one like "007" remains text and keeps its zeros. The
  // colour loses its first character: "#ff8800" becomes 0xff8800. Without a team the driver's name
  // takes its place.
  const drivers = cars.map(
    ({ who }) => ` - CarIdx: ${who.carIdx}
   UserName: ${who.driverName}
   UserID: ${who.custId}
   TeamName: ${who.teamName ?? who.driverName}
   CarNumber: "${who.carNumber}"
   CarNumberRaw: ${who.carNumber}
   CarPath: ${who.carPath}
   CarID: ${who.carId}
   CarClassID: ${who.classId}
   CarClassShortName: ${who.className}
   CarClassColor: 0x${who.classColor.slice(1)}
   CarClassEstLapTime: ${who.classLapSec}
   IRating: ${who.iRating ?? 0}
   LicString: ${who.licString ?? ''}
   FlairName: ${who.country ?? ''}
   CurDriverIncidentCount: ${who.incidentCount}
   TeamIncidentCount: ${who.incidentCount}`,
  );
  // Both places count from 0 here, so the car on pole has 0. In the results of `sessionText` that
  // holds for the class place, while `Position` goes in as it is.
  const grid = qualifying.map(
    ({ carIdx, place, classPlace, bestSec }) => ` - Position: ${place - 1}
   ClassPosition: ${classPlace - 1}
   CarIdx: ${carIdx}
   FastestTime: ${bestSec ?? -1}`,
  );
  // Sectors are numbered from 0 in the order of their starts.
  const sectors = (state.sectorStartPct ?? []).map(
    (start, num) => ` - SectorNum: ${num}
   SectorStartPct: ${start}`,
  );
  // One YAML document from `---` to `...`. The length turns from metres to kilometres with two
  // decimals, 5807 becoming "5.81 km", and the category loses its first space. A list without
  // entries leaves its key without a value.
  return `---
WeekendInfo:
 TrackLength: ${((state.trackLengthM ?? 0) / 1000).toFixed(2)} km
 TrackDisplayName: ${track}
 TrackConfigName: ${config}
 TrackType: ${state.trackType ?? ''}
 TrackID: ${state.trackId ?? 0}
 TrackCity: ${state.trackCity ?? ''}
 TrackCountry: ${state.trackCountry ?? ''}
 TrackNumTurns: ${state.trackNumTurns ?? ''}
 Category: ${(state.trackCategory ?? '').replace(' ', '')}
 SeriesID: ${state.seriesId ?? 0}
 LeagueID: ${state.weekendLeagueId ?? 0}
 MaxDrivers: ${state.maxDriversPerCar ?? 0}
 SubSessionID: ${state.subSessionId}
 TeamRacing: ${state.teamRacing ? 1 : 0}
 WeekendOptions:
  StandingStart: ${state.standingStart ? 1 : 0}

SessionInfo:
 Sessions:
${sessions.join('\n')}

QualifyResultsInfo:
 Results:
${grid.join('\n')}

CameraInfo:
 Groups:
${(state.cameraGroups ?? []).map(({ num, name }) => ` - GroupNum: ${num}\n   GroupName: ${name}`).join('\n')}

DriverInfo:
 PaceCarIdx: ${state.paceCarIdx ?? -1}
 DriverIsAdmin: ${state.raceAdmin === 'yes' ? 1 : 0}
 DriverTires:
${tyres.map((tyre, index) => ` - TireIndex: ${index}\n   TireCompoundType: "${tyre}"`).join('\n')}
 Drivers:
${drivers.join('\n')}

SplitTimeInfo:
 Sectors:
${sectors.join('\n')}
...
`;
}

function sessionText(
  { sessionNum, kind, name, subType, rows }: RawResultBlock,
  isOfficial: boolean,
  stats: RawFrame['simStats'],
): string {
  // Each row begins with its own line break, so the rows join without a separator and the first
  // one lands below `ResultsPositions:`. Unknown times and laps become -1. A car both disqualified
  // and disconnected is written as disqualified.
  const results = rows.map(
    (row) => `
   - Position: ${row.position}
     ClassPosition: ${row.classPosition - 1}
     CarIdx: ${row.carIdx}
     Time: ${row.timeSec ?? -1}
     LastTime: ${row.lastSec ?? -1}
     FastestTime: ${row.bestLapTimeSec ?? -1}
     FastestLap: ${row.bestLapNum ?? -1}
     LapsComplete: ${row.lapsComplete}
     ReasonOutStr: ${row.dsq ? 'Disqualified' : row.disconnected ? 'Disconnected' : 'Running'}`,
  );
  return ` - SessionNum: ${sessionNum}
   SessionType: ${types[kind]}
   SessionName: ${name}
   SessionSubType: ${subType}
   ResultsPositions:${results.join('')}
   ResultsNumLeadChanges: ${stats?.leadChanges ?? -1}
   ResultsNumCautionFlags: ${stats?.cautionFlags ?? -1}
   ResultsNumCautionLaps: ${stats?.cautionLaps ?? -1}
   ResultsOfficial: ${isOfficial ? 1 : 0}`;
}

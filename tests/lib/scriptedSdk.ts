/*
 * Plays the simulator's SDK from memory. `show` translates a frame into telemetry variables, which
 * the SDK object then answers by name, and `sessionTextOf` writes the session text to go with it,
 * which a test puts into `script.text` itself. Switches such as `running` and `hasData` are read
 * at each call, so a test can change them midway. Commands are collected in `sent`.
 */
import type { IracingSdk } from '../../src/service/sim/iracing/sdk.ts';
import type { RawCar, RawFrame } from '../../src/service/sim/types.ts';

/**
 * The order matters: the index less one is the number reported, so 'not-in-world' becomes -1 and
 * 'on-track' 3.
 */
const locs = ['not-in-world', 'off-track', 'in-pit-stall', 'approaching-pits', 'on-track'];
const states = { unknown: 0, pre: 3, racing: 4, checkered: 5, cooldown: 6 };

/** Stands in for the simulator: shows the frames it is given, and remembers the commands it gets. */
export function scriptedSdk() {
  const variables: Record<string, readonly (number | boolean)[]> = {};
  const sent: number[][] = [];
  const script = { running: true, text: '', version: 1, connection: 1, hasData: true, variables, sent };
  // Like the real one it counts as running only once a frame was taken.
  let hasFrame = false;
  const sdk: IracingSdk = {
    startSDK: () => true,
    stopSDK() {},
    isRunning: () => script.running && hasFrame,
    waitForData() {
      // Decided anew at each call: after `hasData` is set to false, `isRunning` stays true until
      // the next wait. Setting `running` to false shows at once.
      hasFrame = script.running && script.hasData;
      return hasFrame;
    },
    getSessionData: () => script.text,
    getSessionVersionNum: () => script.version,
    getSessionConnectionID: () => script.connection,
    getTelemetryVariable: (name) => (variables[name] ? { value: variables[name] } : null),
    broadcast: (message, ...args) => void sent.push([message, ...args]),
  };
  // The spread copies plain values once, so switches must be set on `script`; setting `running` on
  // the result itself does not reach the SDK. `variables` and `sent` are the same objects in both.
  // `show` replaces the variables of a frame and keeps others that a test has added.
  return { ...script, sdk, script, show: (frame: RawFrame) => Object.assign(variables, variablesOf(frame)) };
}

/** The simulator's variables for this frame. */
function variablesOf({ state, cars }: RawFrame): Record<string, readonly (number | boolean)[]> {
  // Values are placed by the order of `cars`, so that order has to match `carIdx`, without gaps.
  // Only null turns into -1; 0 and false go through as they are.
  const each = (read: (car: RawCar) => number | boolean | null) => cars.map((car) => read(car) ?? -1);
  return {
    SessionTime: [state.sessionTime ?? 0],
    SessionNum: [state.sessionNum ?? 0],
    SessionState: [states[state.racePhase ?? 'unknown']],
    SessionLapsTotal: [state.sessionLapsTotal ?? 32767],
    CarIdxTrackSurface: each(({ loc }) => locs.indexOf(loc) - 1),
    CarIdxLapDistPct: each(({ pct }) => pct),
    CarIdxLapCompleted: each(({ laps }) => laps),
    CarIdxPosition: each(({ place }) => place),
    CarIdxClassPosition: each(({ classPlace }) => classPlace),
    CarIdxF2Time: each(({ gapSec }) => gapSec),
    CarIdxEstTime: each(({ intoLapSec }) => intoLapSec),
    CarIdxLastLapTime: each(({ lastSec }) => lastSec),
    CarIdxBestLapTime: each(({ bestSec }) => bestSec),
    CarIdxBestLapNum: each(({ bestLapNum }) => bestLapNum),
    CarIdxOnPitRoad: each(({ onPitRoad }) => onPitRoad),
    CarIdxTrackSurfaceMaterial: each(({ surface }) => surface),
    CarIdxSteer: each(({ steerRad }) => steerRad),
    CarIdxGear: each(({ gear }) => gear),
    CarIdxRPM: each(({ rpm }) => rpm),
  };
}

/** The session text of these drivers' race, as the simulator writes it. */
export function sessionTextOf({ cars, qualifying }: RawFrame, more = ''): string {
  const drivers = cars.map(
    ({ who }) => ` - CarIdx: ${who.carIdx}
   UserName: ${who.driverName}
   UserID: ${who.custId}
   TeamName: ${who.driverName}
   CarNumber: "${who.carNumber}"
   CarNumberRaw: ${who.carNumber}
   CarID: ${who.carId}
   CarClassID: ${who.classId}
   CarClassShortName: GT3
   CarClassColor: 0xffffff
   CarClassEstLapTime: ${who.classLapSec}
   IRating: 0
   LicString: 
   CurDriverIncidentCount: ${who.incidentCount}`,
  );
  // Places count from 0 in the text: the first in qualifying is written as position 0.
  const results = qualifying.map(
    ({ carIdx, place, bestSec }) => ` - Position: ${place - 1}
   ClassPosition: -1
   CarIdx: ${carIdx}
   FastestTime: ${bestSec}`,
  );
  // Track length, sectors, session number and subsession are fixed to the values `rawRace` uses
  // (2400 m, sectors at 0, 0.34 and 0.67), so a patched state does not show here. `more` goes in
  // as it stands under WeekendInfo, and since indentation carries the structure, its lines must
  // bring their own.
  return `---
WeekendInfo:
 TrackLength: 2.40 km
 SubSessionID: 7
${more}
SessionInfo:
 Sessions:
 - SessionNum: 2
   SessionType: Race
   SessionName: RACE
   SessionSubType: 
   ResultsPositions:
   ResultsNumCautionFlags: -1

QualifyResultsInfo:
 Results:
${results.join('\n')}

DriverInfo:
 PaceCarIdx: -1
 Drivers:
${drivers.join('\n')}

SplitTimeInfo:
 Sectors:
 - SectorNum: 0
   SectorStartPct: 0.000000
 - SectorNum: 1
   SectorStartPct: 0.340000
 - SectorNum: 2
   SectorStartPct: 0.670000
...
`;
}

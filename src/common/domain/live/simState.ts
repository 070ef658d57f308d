// One telemetry snapshot. Every simulator source makes these; everything on air is derived from them.
import type {
  CarFlag,
  CountdownBinding,
  FinishStatus,
  PaceMode,
  RacePhase,
  ReplayState,
  SessionKind,
  SimFlag,
  StartLight,
  TrackLoc,
} from '../enums.ts';
import type { SimCapabilities, SimId } from '../simulators.ts';
import type {
  OvertakeBlock,
  PitCycleView,
  PitLogEntry,
  PositionHistory,
  RaceControlBlock,
  RaceStats,
  RoundResult,
  SessionResult,
  SimRaceStats,
  StageResult,
} from './raceRecords.ts';

export interface CameraGroup {
  num: number;
  name: string;
}

export interface ReplayRecord {
  state: ReplayState;
  /** 0 paused, 1 real time, negative rewinds. */
  speed: number;
  slowMotion: boolean;
  frame: number | null;
  /** About 0 at the live edge. */
  framesToLive: number;
}

export interface FocusedCarTelemetry {
  speedKph: number | null;
  gear: number | null;
  rpm: number | null;
  /** Fractions; absent when they may belong to another car. */
  throttle?: number;
  brake?: number;
}

export interface DriverChange {
  carIdx: number;
  carNumber: string;
  fromDriver: string;
  toDriver: string;
  atLap: number;
  atSessionTimeSec: number;
}

export interface DriverBest {
  carIdx: number;
  carNumber: string;
  driverName: string;
  /** Absent where the simulator has no member ids. */
  custId?: number;
  country?: string;
  bestLapSec: number;
  atLap: number;
  /** The car was in the pits on that lap: he has driven, but no lap to speak of. */
  isPitLap?: true;
  /** His best lap through the pits, beside a whole one: it can be the best of the car. */
  pitLap?: { sec: number; lap: number };
}

export interface StintRecord {
  carIdx: number;
  carNumber: string;
  driver: string;
  stintCount: number;
  laps: number;
  timeSec: number;
  endedAtLap: number;
  pitLaneSec: number | null;
  pitBoxSec: number | null;
}

/** How the cars stand on the grid against the expected order of a heat event. */
export interface GridCheck {
  kind: 'heat' | 'feature';
  /** How many of the first places are turned round. */
  invert: number | 'all';
  field: number;
  outOfPlace: number;
  matchesGrid: boolean;
  fromApi: boolean;
  detected: boolean;
  confirmed: boolean;
  onGrid: number;
}

/** Whether the starting grid can be shown. */
export interface GridReady {
  ready: boolean;
  reason: 'partial' | 'noGrid' | 'raceStarted' | null;
  entries: { carIdx: number; slot: number | null }[];
}

export interface FinishRecord {
  status: FinishStatus;
  /** Behind the winner; null for a retired car. */
  lapsDown: number | null;
  gapToWinnerSec: number | null;
  intervalSec: number | null;
  classIntervalSec: number | null;
  /** "provisional" until the results are official. */
  source: string;
}

/** Places that the last stop has won, lost ones below 0; null where nobody knows them. */
export interface PitDeltas {
  /** Until the car was back on the track. */
  readonly road: number | null;
  /** Until now, or the end of the round of stops. */
  readonly cycle: number | null;
}

export interface PitFrom {
  readonly position: number;
  readonly classPosition: number;
}

/** "overall": best of the field; "pb": of the car; "down": slower than that. */
export type SectorTone = 'none' | 'overall' | 'pb' | 'down';

export interface SimCar {
  carIdx: number;
  carNumber: string;
  driverName: string;
  custId: number;
  carId: number;
  carPath: string;
  paintUrl: string | null;
  classId: number;
  className: string;
  classColor: string;
  classPosition: number;
  position: number;
  startPosition: number | null;
  /** Laps completed + 1. */
  lap: number;
  lapsCompleted: number;
  /** Fraction of the current lap. */
  lapDistPct: number;
  /** While a replay moves the car: where it last was live. */
  liveRoad?: Pick<SimCar, 'lapDistPct' | 'trackLoc'>;
  /** The lap on which the replay shows it. */
  replayedLap?: number;
  finish?: FinishRecord;
  gapToLeaderSec: number | null;
  intervalSec: number | null;
  classIntervalSec: number | null;
  lastLapTimeSec: number | null;
  bestLapTimeSec: number | null;
  bestLapNum: number | null;
  bestQualLapTimeSec: number | null;
  /** The simulator keeps them to itself, so nobody knows who has the fastest lap. */
  lapTimesUntold?: true;
  /** The best lap comes from qualifying, not from this race. */
  bestLapFromQual?: boolean;
  /** Who drives now has taken over since. */
  lastLapByTeamMate?: true;
  /** It counts for nothing, though it may be faster than the best one. */
  lastLapDeleted?: true;
  /** Of one lap: the running one once a sector of it is over, until then the last one. */
  sectorTimes: readonly (number | null)[];
  /** Those of the lap that `lastLapTimeSec` tells; `sectorTimes` go on with the next one. */
  lastLapSectors?: readonly (number | null)[];
  /** How good these were when the lap ended. */
  lastLapTones?: readonly SectorTone[];
  /** Its best time of each sector in this session. */
  sectorBests?: readonly (number | null)[];
  /** Those of whoever sits in it now, once drivers have changed. */
  ownSectorBests?: readonly (number | null)[];
  speedKph: number | null;
  topSpeedKph: number | null;
  /** The mean of its last five clean laps. */
  avgLapTimeSec: number | null;
  trackLoc: TrackLoc;
  /** Session seconds since the car left the world in a race; absent while it is there, and once it is home. */
  outOfWorldSec?: number;
  trackSurfaceMaterial: number | null;
  steerRad: number | null;
  paceFlags: number | null;
  paceLine: number | null;
  paceRow: number | null;
  carFlag: CarFlag;
  onPitRoad: boolean;
  isStopped: boolean;
  pitStopCount: number;
  /** The simulator tells nobody when it is there: whoever stands may be in his stall. */
  pitsUntold?: true;
  /** It had raced before anybody counted: there may have been more. */
  pitStopsMissed?: boolean;
  /** Its places before it slowed down for the pits, from then on until the stop's cycle is over; absent if nobody knows. */
  pitFrom?: PitFrom;
  /** While it is on pit road: the lap on which it came in, also where its box lies behind the line. */
  pitEntryLap?: number;
  pitTimeSec: number | null;
  /** How long it was on pit road last, if it drove through without a stop. */
  droveThroughSec?: number;
  pitBoxTimeSec: number | null;
  lastPitLap: number | null;
  lastPitLaneSec: number | null;
  lastPitBoxSec: number | null;
  pitCycleDelta: number | null;
  pitRoadDelta: number | null;
  /** The same two within the class; absent where they aren't known. */
  pitDeltasInClass?: PitDeltas;
  fastRepairsUsed: number | null;
  stintLap: number | null;
  stintTimeSec: number | null;
  stintCount: number | null;
  stintFalloffSec: number | null;
  stintCleanLaps: number | null;
  gear: number | null;
  rpm: number | null;
  tyreCompound: string | null;
  qualTyreCompound: string | null;
  p2pCount?: number;
  p2pActive?: boolean;
  incidentCount: number | null;
  iRating: number | null;
  licString: string | null;
  team: string | null;
  teamDrivers: string[] | null;
  country: string | null;
  rosterUnmatched: boolean;
  /** Names the driver where the simulator has no member ids. */
  driverKey?: string;
  /** A car with a start place that is not on the grid. */
  offGrid?: boolean;
  /** The number as the simulator shows it, when a league number replaced it. */
  simCarNumber?: string;
  /** The simulator's class, when a league class replaced it. */
  iracingClassId?: number;
  division?: string;
  divisionPosition?: number;
  hometown?: string;
  isSpectator?: boolean;
}

/** Bit of `camCameraState`: the simulator's own display is hidden. */
export const SIM_UI_HIDDEN = 0x8;

export interface SimState {
  /** Session clock in seconds; the master clock of every stepper. */
  sessionTime: number;
  sessionNum: number;
  subSessionId: number;
  cameraGroups: CameraGroup[];
  sessionKind: SessionKind;
  warmup?: boolean;
  roundLabel: string | null;
  roundResults: RoundResult[] | null;
  sessionResults: SessionResult[] | null;
  trackName: string;
  trackId: number;
  trackType: string;
  trackCategory: string;
  trackCity: string;
  trackCountry: string;
  trackLengthM: number | null;
  trackNumTurns: number | null;
  seriesId: number;
  weekendLeagueId: number;
  raceAdmin: string;
  teamRacing: boolean;
  maxDriversPerCar: number;
  flag: SimFlag;
  startLight: StartLight;
  paceMode: PaceMode | null;
  paceCarIdx: number | null;
  oneToGreen: boolean;
  cautionCount: number;
  trackTempC: number | null;
  airTempC: number | null;
  trackWetness: number;
  skies: number | null;
  precipitation: number | null;
  fogLevel: number | null;
  weatherDeclaredWet: boolean;
  solarAltitudeRad: number | null;
  windSpeedKph: number | null;
  windDirDeg: number | null;
  relativeHumidity: number | null;
  isTimedSession: boolean;
  standingStart: boolean;
  sessionLapsTotal: number | null;
  sessionLapsRemaining: number | null;
  sessionLapsScheduled: number | null;
  raceDistanceCompleted: number | null;
  sessionTimeRemainingSec: number | null;
  countdownBinding: CountdownBinding | null;
  racePhase: RacePhase;
  focusedCarIdx: number | null;
  camGroupNumber: number | null;
  camCameraState: number | null;
  radioTransmitCarIdx: number | null;
  playerCarIdx: number | null;
  replay: ReplayRecord;
  focusedCarTelemetry: FocusedCarTelemetry | null;
  cars: SimCar[];
  driverChanges: DriverChange[];
  driverBests: DriverBest[];
  stintHistory: StintRecord[];
  /** The most time that was left of this session so far: no simulator tells how long it is. */
  longestTimeLeftSec?: number;
  /** The white flag is out, also while a local yellow one covers it. */
  isWhiteOut?: true;
  stageResults: StageResult[];
  stageBoundariesFrozen?: number[];
  raceStats: RaceStats;
  pitCycle?: PitCycleView;
  positionHistory?: PositionHistory;
  pitLog?: PitLogEntry[];
  resultsOfficial: boolean;
  eventEpoch: number;
  projectedFreePassCarIdx: number | null;
  sectorStartPct: number[];
  raceControl?: RaceControlBlock;
  overtakes?: OvertakeBlock;
  gridCheck: GridCheck | null;
  gridReady: GridReady | null;
  simRaceStats?: SimRaceStats;
  sim?: SimId;
  capabilities?: SimCapabilities;
}

/** A snapshot without a session: fresh lists and records on each call. */
export function emptySimState(): SimState {
  return {
    sessionTime: 0,
    sessionNum: 0,
    subSessionId: 0,
    cameraGroups: [],
    sessionKind: 'unknown',
    roundLabel: null,
    roundResults: null,
    sessionResults: null,
    trackName: '',
    trackId: 0,
    trackType: '',
    trackCategory: '',
    trackCity: '',
    trackCountry: '',
    trackLengthM: null,
    trackNumTurns: null,
    seriesId: 0,
    weekendLeagueId: 0,
    raceAdmin: 'unknown',
    teamRacing: false,
    maxDriversPerCar: 0,
    flag: 'none',
    startLight: 'none',
    paceMode: null,
    paceCarIdx: null,
    oneToGreen: false,
    cautionCount: 0,
    trackTempC: null,
    airTempC: null,
    trackWetness: 0,
    skies: null,
    precipitation: null,
    fogLevel: null,
    weatherDeclaredWet: false,
    solarAltitudeRad: null,
    windSpeedKph: null,
    windDirDeg: null,
    relativeHumidity: null,
    isTimedSession: false,
    standingStart: false,
    sessionLapsTotal: null,
    sessionLapsRemaining: null,
    sessionLapsScheduled: null,
    raceDistanceCompleted: null,
    sessionTimeRemainingSec: null,
    countdownBinding: null,
    racePhase: 'unknown',
    focusedCarIdx: null,
    camGroupNumber: null,
    camCameraState: null,
    radioTransmitCarIdx: null,
    playerCarIdx: null,
    replay: { state: 'live', speed: 1, slowMotion: false, frame: null, framesToLive: 0 },
    focusedCarTelemetry: null,
    cars: [],
    driverChanges: [],
    driverBests: [],
    stintHistory: [],
    stageResults: [],
    stageBoundariesFrozen: [],
    raceStats: { lapsUnderCaution: 0, leadChanges: 0, leaders: [], countedFromLap: 0 },
    pitCycle: {
      seq: 0,
      state: 'idle',
      openedAtLap: null,
      closedAtLap: null,
      eligible: [],
      stopped: [],
      stayedOut: [],
      thresholdPct: 0,
      manual: false,
    },
    positionHistory: { anchorLap: 0, cars: {} },
    pitLog: [],
    resultsOfficial: false,
    eventEpoch: 0,
    projectedFreePassCarIdx: null,
    sectorStartPct: [],
    gridCheck: null,
    gridReady: null,
  };
}

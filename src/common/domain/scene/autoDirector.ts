import {
  bool,
  classId,
  decimal,
  filledText,
  list,
  oneOf,
  optional,
  orNull,
  record,
  same,
  section,
  type ValueOf,
} from './section.ts';

export const CAMERA_TYPES = [
  'mixedTv',
  'close',
  'medium',
  'far',
  'cockpit',
  'rollBar',
  'nose',
  'chase',
  'farChase',
  'gearbox',
  'scenic',
  'blimp',
  'chopper',
  'pits',
  'startFinish',
] as const;
export type CameraType = (typeof CAMERA_TYPES)[number];

const amount = (fallback: number) => decimal(fallback, 0, Number.MAX_SAFE_INTEGER);

const shot = (type: CameraType) =>
  record({
    type: oneOf(CAMERA_TYPES, type),
    enabled: bool(true),
    /** Absent = the director's usual time on a shot. */
    dwellSec: optional(decimal(0, 0, 120)),
  });

/** Why the director cuts to a car, and the camera it takes then. */
const situations = section({
  incident: shot('close'),
  battle: shot('close'),
  leader: shot('mixedTv'),
  pit: shot('pits'),
  caution: shot('mixedTv'),
  finalLap: shot('mixedTv'),
  start: shot('startFinish'),
  radio: shot('cockpit'),
  fastestLap: shot('cockpit'),
  default: shot('mixedTv'),
});
export type CameraSituation = keyof ValueOf<typeof situations>;
export const cameraSituations = Object.keys(situations.fields) as readonly CameraSituation[];

const anyNumber = (fallback: number) => decimal(fallback, -Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER);

/** Shares of air time by place. Bands that make no sense stay as typed: the editor shows what is wrong with them. */
const positionBands = record({
  basis: oneOf(['class', 'overall']),
  bands: list(
    record({
      from: anyNumber(1),
      /** null = to the last car. */
      to: orNull(anyNumber(1)),
      /** 0 to 1. */
      share: anyNumber(0),
    }),
  ),
});
export type PositionBands = ValueOf<typeof positionBands>;

const config = section({
  weights: section({
    leader: amount(1),
    classLeader: amount(0.7),
    frontRunning: amount(0.5),
    battle: amount(1.5),
    pit: amount(0.6),
    /** In the pits, but not among the leaders. */
    pitBack: amount(0.2),
    incident: amount(2),
  }),
  /** Class places down to this one count as front-running. */
  frontRunningTo: amount(5),
  /** The gap at which a battle begins to count, and the one at which it calls for a cut. */
  battleCloseSec: amount(1.5),
  battleTriggerSec: amount(0.6),
  battlePositionBias: amount(0.5),
  followPit: bool(true),
  pitLeadersTo: amount(3),
  incidentDecaySec: amount(8),
  lateRace: section({ enabled: bool(true), multiplier: amount(1.3), fromLapsRemaining: amount(5) }),
  selectionBias: amount(0.5),
  triggerFreshMs: amount(4000),
  triggerMinConfidence: amount(0.5),
  triggerCooldownMs: amount(4000),
  incidentCooldownMs: amount(4000),
  dwellSec: amount(12),
  minOnAirSec: amount(6),
  maxHoldSec: amount(30),
  cautionDwellMult: amount(1.5),
  /** How much better another car must be to take the shot. */
  stickyMargin: amount(0.2),
  varietyPenalty: amount(0.2),
  varietyWindowSec: amount(25),
  overtakeTrigger: bool(true),
  followRadio: bool(false),
  releaseColdSec: amount(8),
  suppressBattlesInQualifying: bool(false),
  engineSessions: record({ race: bool(true), qualifying: bool(true), practice: bool(false) }),
  idleOutsideRace: bool(true),
  positionBands: orNull(positionBands),
});
export type AutoDirectorConfig = ValueOf<typeof config>;

const names = list(filledText(80), { by: same });

/** The director that cuts between the cars by itself. */
export const autoDirector = section({
  enabled: bool(false),
  /** Off after every start of the app. */
  armed: bool(false),
  /** The cars that the operator wants to see. */
  selection: section({
    classIds: list(classId(), { by: same }),
    carNumbers: list(filledText(8), { by: same }),
    teams: names,
    driverNames: names,
  }),
  /** Only the selected cars, or just more of them. */
  selectionScope: oneOf(['constrain', 'favour', 'none'], 'favour'),
  favourWholeField: bool(true),
  includeClassLeaders: bool(false),
  useIncidentCam: bool(true),
  followFastestLap: bool(true),
  /** Overlays list the selected cars only. */
  filterOverlays: bool(false),
  autoCameraAngle: bool(true),
  cameraPrefs: section({ enabled: bool(false), situations }),
  config,
});
export type AutoDirector = ValueOf<typeof autoDirector>;
export type CameraSelection = AutoDirector['selection'];

import {
  bool,
  decimal,
  filledText,
  int,
  list,
  type NumberField,
  oneOf,
  optional,
  record,
  required,
  same,
  section,
  text,
  type ValueOf,
} from './section.ts';
import { variant } from './variant.ts';

const whole = (fallback: number, min = 0): NumberField => int(fallback, min, 1_000_000);
const seconds = (fallback: number, min = 0): NumberField => decimal(fallback, min, 86_400);
const message = (fallback = '') => text(200, fallback);

/** What a rule waits for. `read(ruleTrigger, { type })` gives a new one with its first values. */
export const ruleTrigger = variant('type', {
  incCluster: {
    minCarsInvolved: whole(2, 1),
    severityPoints: whole(0),
    clusterWindowSec: seconds(6, 1),
    stoppedOnTrack: bool(false),
  },
  carTotalInc: { points: whole(8, 1) },
  carEveryNthInc: { n: whole(3, 1) },
  firstLapInc: { points: whole(4, 1) },
  cleanDriving: { laps: whole(10, 1) },
  blueFlagHeld: { secondsBehind: seconds(1), minTimeSec: seconds(5) },
});
export type RaceControlTrigger = ValueOf<typeof ruleTrigger>;

export const ruleAction = variant('type', {
  fcy: { message: optional(filledText(200)), pacelaps: optional(int(0, 0, 99)) },
  rcMessage: { text: message() },
  warning: { text: optional(filledText(200)) },
  /** Takes incident points back. */
  incDrop: { points: whole(1, 1) },
  driveThrough: {},
  stopGo: { holdSec: optional(int(0, 0, 3600)) },
  timePenalty: { sec: int(5, 1, 3600) },
  eol: {},
  dsq: {},
});
export type RaceControlAction = ValueOf<typeof ruleAction>;

const rule = record({
  /** Also the reason that a penalty gives. */
  name: text(80),
  enabled: bool(true),
  trigger: required(ruleTrigger),
  action: required(ruleAction),
  /** Absent = all classes. */
  scope: record({ classes: optional(list(filledText(80), { by: same, filled: true })) }),
  /** Quiet in the last laps of a race. */
  guardFinalLaps: whole(0),
  /** Absent = the section's delay. */
  actionDelaySec: optional(seconds(0)),
  oncePerCar: bool(false),
});
export type AutoRaceControlRule = ValueOf<typeof rule>;

const scheduler = section({
  /** A caution at the end of each stage. */
  stageCautions: section({
    enabled: bool(false),
    laps: list(int(1, 1, 100_000), { by: same }),
    /** Takes the place of `laps` when above 0. */
    everyNLaps: whole(0),
    pacelaps: int(0, 0, 99),
    message: message('Stage — Caution'),
  }),
  timedCautions: section({
    enabled: bool(false),
    intervalMin: decimal(20, 1, 1440),
    jitterSec: seconds(0),
    lapsToGoCutoff: whole(5),
    /** 0 = no limit. */
    maxPerRace: whole(0),
    message: message('Caution'),
  }),
  randomCautions: section({
    enabled: bool(false),
    count: whole(2),
    windowStartLap: whole(0),
    /** 0 = to the end. */
    windowEndLap: whole(0),
    minGapSec: seconds(120),
    avoidFinalLaps: whole(5),
    avoidFinalSec: seconds(90),
    message: message('Caution'),
  }),
});
export type CautionScheduler = ValueOf<typeof scheduler>;

const config = section({
  caution: section({
    enabled: bool(true),
    minCarsInvolved: whole(2, 1),
    severityPoints: whole(8),
    clusterWindowSec: seconds(6),
    /** A car that stands on the track is enough. */
    stoppedOnTrack: bool(true),
    cooldownSec: seconds(60),
    minLap: whole(1),
    noCautionFinalLaps: whole(3),
    /** 0 = no limit. */
    maxPerRace: whole(0),
    /** "auto" = named after what happened. */
    message: message('auto'),
  }),
  pits: section({ enabled: bool(false), closeOnCaution: bool(true), openAfterSec: seconds(30) }),
  waveby: section({
    enabled: bool(false),
    minLapsDown: whole(1),
    maxPerCaution: whole(5),
    perClass: bool(true),
  }),
  /** Incident points at which each penalty falls; 0 = never. */
  penalties: section({
    enabled: bool(false),
    warnPoints: whole(8),
    driveThroughPoints: whole(12),
    dqPoints: whole(0),
    /** 0 = the whole race. */
    windowSec: seconds(0),
  }),
  jumpStart: section({
    enabled: bool(false),
    positionsGained: whole(3, 1),
    penalty: oneOf(['eol', 'driveThrough', 'stopGo']),
  }),
  scheduler,
  rules: list(rule, { max: 100 }),
  restart: section({
    /** "inherit" = as the simulator's session has it. */
    mode: oneOf(['inherit', 'single', 'double']),
    classSeparation: bool(false),
    /** 0 = the simulator's own number. */
    defaultPacelaps: int(0, 0, 99),
    lineupAfterPaceLaps: int(1, 0, 99),
    holdOnOneToGo: bool(true),
  }),
  /** How long the operator can stop a steward's message, and how long it then stays on air. */
  stewardMessages: section({ urgentVetoSec: seconds(5), infoVetoSec: seconds(10), dwellSec: seconds(12) }),
});
export type AutoRaceControlConfig = ValueOf<typeof config>;

/** Race control that acts by itself, through the simulator's admin chat. */
export const autoRaceControl = section({
  enabled: bool(false),
  /** Off after every start of the app. */
  armed: bool(false),
  mode: oneOf(['suggest', 'auto']),
  /** The operator confirms every action. */
  confirmEachFire: bool(false),
  /** Time to stop an action before it goes out; 0 = none. */
  actionDelaySec: seconds(0),
  config,
});
export type AutoRaceControl = ValueOf<typeof autoRaceControl>;

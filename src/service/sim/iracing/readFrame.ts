// One reading of the simulator: the telemetry of this moment beside what the session text tells.
import {
  type CountdownBinding,
  isPacingMode,
  type PaceMode,
  type RacePhase,
  type TrackLoc,
} from '#common/domain/enums.ts';
import type { FocusedCarTelemetry, SimState } from '#common/domain/live/simState.ts';
import { simCapabilities } from '#common/domain/simulators.ts';
import { BINDING_HOLD_SEC, SAME_RPM, UNLIMITED_LAPS, UNLIMITED_SEC } from '../constants.ts';
import { readReplayState } from '../derive/replayState.ts';
import type { RawCar, RawFrame, RawIdentity } from '../types.ts';
import type { Sample } from './catalogue.ts';
import { carFlagOf, type FlagMemory, isOneToGreen, newFlagMemory, startLightOf, stepFlag } from './flags.ts';
import type { EventInfo } from './readEvent.ts';

/**
 * What has to outlast a single frame. One object belongs to one run of the simulator; `readFrame`
 * and `completeState` both change it, so each frame must pass through them once and in order.
 */
export interface FrameMemory {
  flags: FlagMemory;
  /**
   * The limit that is shown at present, which may lag behind the one that `stepBinding` just
   * worked out.
   */
  binding: CountdownBinding | null;
  /** When the other limit began to end the session first. */
  otherSince: number | null;
}

export const newFrameMemory = (): FrameMemory => ({
  flags: newFlagMemory(),
  binding: null,
  otherSince: null,
});

/**
 * Indexed by the simulator's session state, from 0 to 6. A number beyond the list becomes
 * 'unknown'.
 */
const phases: readonly RacePhase[] = ['unknown', 'pre', 'pre', 'pre', 'racing', 'checkered', 'cooldown'];
/** From −1 on. */
const places: readonly TrackLoc[] = [
  'not-in-world',
  'off-track',
  'in-pit-stall',
  'approaching-pits',
  'on-track',
];

/**
 * The event's state is spread first, so that what this moment tells wins over it. The cars come
 * from the event's drivers and not from the telemetry arrays, which is why a car without a driver
 * never appears.
 */
export function readFrame(event: EventInfo, sample: Sample, memory: FrameMemory): RawFrame {
  const sessionNum = sample.SessionNum ?? 0;
  // May find nothing, for instance while the text is older than the telemetry. Kind, names and
  // statistics then fall back to neutral values.
  const session = event.sessions.find(({ block }) => block.sessionNum === sessionNum);
  return {
    state: {
      ...event.state,
      ...readSession(event, sample, memory),
      sessionNum,
      sessionKind: session?.block.kind ?? 'unknown',
      ...(session?.block.warmup && { warmup: true }),
      resultsOfficial: session?.isOfficial ?? false,
      ...readWeather(sample),
      focusedCarIdx: index(sample.CamCarIdx),
      camGroupNumber: index(sample.CamGroupNumber),
      camCameraState: index(sample.CamCameraState),
      radioTransmitCarIdx: index(sample.RadioTransmitCarIdx),
      playerCarIdx: index(sample.PlayerCarIdx),
      replay: readReplayState(sample),
      sim: 'iracing',
      capabilities: simCapabilities.iracing,
    },
    sessionName: session?.block.name ?? '',
    sessionSubType: session?.block.subType ?? '',
    blocks: event.blocks,
    qualifying: event.qualifying,
    simStats: session?.simStats ?? null,
    cars: event.drivers.map((who) => readCar(who, sample, event.tyres)),
  };
}

/** Adds what only the built cars tell; the state must not be published yet. */
export function completeState(
  state: SimState,
  frame: RawFrame,
  sample: Sample,
  memory: FrameMemory,
): SimState {
  // Makes a new object and leaves the given state as it was, but `stepBinding` moves the memory
  // on.
  return {
    ...state,
    focusedCarTelemetry: readFocusedCar(state, sample),
    countdownBinding: stepBinding(memory, state, leaderLapSec(state, frame)),
  };
}

/**
 * Also advances the flag memory, so a second call for the same frame would step it twice.
 */
function readSession(event: EventInfo, sample: Sample, memory: FrameMemory): Partial<SimState> {
  const flagBits = sample.SessionFlags ?? 0;
  const racePhase = phases[sample.SessionState ?? 0] ?? 'unknown';
  const sessionTime = sample.SessionTime ?? 0;
  // The number is only cast, not checked.
  const paceMode = (sample.PaceMode ?? null) as PaceMode | null;
  // The simulator writes a very large number where there is no limit. 32767 laps becomes null, and
  // with a remaining time of 60 s that makes the session a timed one.
  const sessionLapsTotal = below(UNLIMITED_LAPS, sample.SessionLapsTotal);
  const sessionTimeRemainingSec = below(UNLIMITED_SEC, sample.SessionTimeRemain);
  return {
    sessionTime,
    racePhase,
    flag: stepFlag(memory.flags, flagBits, racePhase, sessionTime),
    startLight: startLightOf(flagBits),
    oneToGreen: isOneToGreen(flagBits),
    paceMode,
    paceCarIdx: isPacingMode(paceMode) ? event.paceCarIdx : null,
    sessionLapsTotal,
    sessionLapsRemaining: below(UNLIMITED_LAPS, sample.SessionLapsRemainEx),
    sessionTimeRemainingSec,
    isTimedSession: sessionLapsTotal === null && sessionTimeRemainingSec !== null,
  };
}

/**
 * The direction is turned from radians into whole degrees from 0 to 359. Adding 360 before the
 * remainder brings negative angles into range: -90 gives 270.
 */
function readWeather(sample: Sample): Partial<SimState> {
  const { WindVel: wind, WindDir: direction } = sample;
  return {
    trackTempC: sample.TrackTempCrew ?? null,
    airTempC: sample.AirTemp ?? null,
    trackWetness: sample.TrackWetness ?? 0,
    skies: sample.Skies ?? null,
    precipitation: sample.Precipitation ?? null,
    fogLevel: sample.FogLevel ?? null,
    relativeHumidity: sample.RelativeHumidity ?? null,
    weatherDeclaredWet: sample.WeatherDeclaredWet ?? false,
    solarAltitudeRad: sample.SolarAltitude ?? null,
    windSpeedKph: wind === undefined ? null : wind * 3.6,
    windDirDeg: direction === undefined ? null : (Math.round((direction * 180) / Math.PI) + 360) % 360,
  };
}

function readCar(who: RawIdentity, sample: Sample, tyres: readonly string[]): RawCar {
  const { carIdx } = who;
  // The simulator's numbers start at -1, hence the shift by one: -1 is 'not-in-world', 3 is
  // 'on-track'. A missing array counts as -1.
  const loc = places[(sample.CarIdxTrackSurface?.[carIdx] ?? -1) + 1] ?? 'not-in-world';
  // Both push-to-pass fields are left out of the car, rather than set to null, when the simulator
  // doesn't report them.
  const p2pCount = sample.CarIdxP2P_Count?.[carIdx];
  const p2pActive = sample.CarIdxP2P_Status?.[carIdx];
  // The arrays are indexed by car index, not by place in the driver list. Where 0 is a real value
  // `index` keeps it, as at the very start of a lap; where 0 means no time, `positive` drops it.
  // The speed stays null because the telemetry has none for other cars.
  return {
    who,
    loc,
    pct: index(sample.CarIdxLapDistPct?.[carIdx]),
    laps: index(sample.CarIdxLapCompleted?.[carIdx]),
    onPitRoad: Boolean(sample.CarIdxOnPitRoad?.[carIdx]),
    place: sample.CarIdxPosition?.[carIdx] ?? 0,
    classPlace: sample.CarIdxClassPosition?.[carIdx] ?? 0,
    // 0 stands for the leader and for cars without a time yet.
    gapSec: positive(sample.CarIdxF2Time?.[carIdx]),
    intoLapSec: loc === 'not-in-world' ? null : index(sample.CarIdxEstTime?.[carIdx]),
    lastSec: positive(sample.CarIdxLastLapTime?.[carIdx]),
    bestSec: positive(sample.CarIdxBestLapTime?.[carIdx]),
    bestLapNum: positive(sample.CarIdxBestLapNum?.[carIdx]),
    speedKph: null,
    flag: carFlagOf(sample.CarIdxSessionFlags?.[carIdx] ?? 0),
    paceFlags: index(sample.CarIdxPaceFlags?.[carIdx]),
    paceLine: index(sample.CarIdxPaceLine?.[carIdx]),
    paceRow: index(sample.CarIdxPaceRow?.[carIdx]),
    surface: index(sample.CarIdxTrackSurfaceMaterial?.[carIdx]),
    steerRad: sample.CarIdxSteer?.[carIdx] ?? null,
    gear: sample.CarIdxGear?.[carIdx] ?? null,
    rpm: sample.CarIdxRPM?.[carIdx] ?? null,
    tyre: tyres[sample.CarIdxTireCompound?.[carIdx] ?? -1] ?? null,
    qualTyre: tyres[sample.CarIdxQualTireCompound?.[carIdx] ?? -1] ?? null,
    fastRepairs: sample.CarIdxFastRepairsUsed?.[carIdx] ?? null,
    ...(p2pCount !== undefined && { p2pCount }),
    ...(p2pActive !== undefined && { p2pActive: Boolean(p2pActive) }),
  };
}

/** The pedals are the player's, and so the focused car's only while both engines do the same. */
function readFocusedCar({ cars, focusedCarIdx }: SimState, sample: Sample): FocusedCarTelemetry | null {
  // Without a focused car the index is null, which equals no car's index.
  const car = cars.find(({ carIdx }) => carIdx === focusedCarIdx);
  if (!car) return null;
  const { speedKph, gear, rpm } = car;
  const { Gear, RPM, Throttle: throttle, Brake: brake } = sample;
  // Gear and engine speed stand in for identity: 7000 and 7150 rpm in fourth gear pass, a
  // different gear never does. A car without a known engine speed gets no pedals.
  const isPlayer = RPM !== undefined && rpm !== null && Gear === gear && Math.abs(RPM - rpm) <= SAME_RPM;
  return {
    speedKph,
    gear,
    rpm,
    ...(isPlayer && throttle !== undefined && { throttle }),
    ...(isPlayer && brake !== undefined && { brake }),
  };
}

/** Which limit ends the session: of two the one that is reached first at the leader's pace. */
function stepBinding(memory: FrameMemory, state: SimState, lapSec: number | null): CountdownBinding | null {
  const { sessionLapsRemaining: laps, sessionTimeRemainingSec: sec, sessionTime } = state;
  // With 10 laps left at 60 s each the laps need 600 s, so 590 s left means time. A tie goes to
  // the laps, and so does an unknown lap time when both limits exist.
  const isTimeFirst = sec !== null && (laps === null || (lapSec !== null && sec < laps * lapSec));
  const first = isTimeFirst ? 'time' : laps === null ? null : 'laps';
  // Agreement wipes the wait, so a limit that leads only for moments has to start over. Otherwise
  // the first moment of disagreement is kept.
  if (first === memory.binding) memory.otherSince = null;
  else memory.otherSince ??= sessionTime;

  // Holding back makes sense only between two existing limits, once one has been chosen. In all
  // other cases the new answer is taken at once.
  const isChoice = memory.binding !== null && laps !== null && sec !== null;
  // The hold keeps the display from jumping to and fro while both limits would end the session at
  // nearly the same moment.
  if (!isChoice || sessionTime - (memory.otherSince ?? sessionTime) >= BINDING_HOLD_SEC) {
    memory.binding = first;
    memory.otherSince = null;
  }
  return memory.binding;
}

/**
 * Prefers the leader's average lap, then the last lap, then the estimate for the class, so that
 * there is a pace even before the first lap is complete.
 */
function leaderLapSec({ cars }: SimState, frame: RawFrame): number | null {
  const leader = cars.find((car) => car.position === 1);
  // The class estimate is not read from the built car but from the raw one, found by the same
  // index. Without a leader nothing matches.
  const known = frame.cars.find(({ who }) => who.carIdx === leader?.carIdx);
  return leader?.avgLapTimeSec ?? leader?.lastLapTimeSec ?? known?.who.classLapSec ?? null;
}

/** Below 0 the simulator means "none". */
const index = (value: number | undefined) => (value !== undefined && value >= 0 ? value : null);
/**
 * For times and lap numbers, where 0 means none.
 */
const positive = (value: number | undefined) => (value !== undefined && value > 0 ? value : null);
/**
 * Null from the limit upwards, and never below 0: a countdown that has run a little past its end
 * shows 0.
 */
const below = (limit: number, value: number | undefined) =>
  value !== undefined && value < limit ? Math.max(0, value) : null;

// The telemetry variables that are read, and nothing else: asking for all of them costs the simulator's machine time.
import type { IracingMemory, Variable } from './memory.ts';

/**
 * A variable comes as a list even when it has a single value, so the first entry is taken.
 */
const one = ([value]: Variable) => Number(value);
const is = ([value]: Variable) => Boolean(value);
/** By car index. */
const each = (values: Variable) => values;

/**
 * Each key is both the name asked of the memory and the property in the sample, and its function
 * decides the shape: a number, a yes or no, or the values by car index. A new line here is enough
 * to have a variable read and typed.
 */
export const telemetryCatalogue = {
  SessionTime: one,
  SessionNum: one,
  SessionState: one,
  SessionFlags: one,
  SessionLapsTotal: one,
  SessionLapsRemainEx: one,
  SessionTimeRemain: one,
  PaceMode: one,
  TrackTempCrew: one,
  AirTemp: one,
  TrackWetness: one,
  Skies: one,
  Precipitation: one,
  FogLevel: one,
  RelativeHumidity: one,
  WeatherDeclaredWet: is,
  SolarAltitude: one,
  WindVel: one,
  WindDir: one,
  CamCarIdx: one,
  CamGroupNumber: one,
  CamCameraState: one,
  RadioTransmitCarIdx: one,
  PlayerCarIdx: one,
  Throttle: one,
  Brake: one,
  Gear: one,
  RPM: one,
  ReplayPlaySpeed: one,
  ReplayPlaySlowMotion: is,
  ReplayFrameNum: one,
  ReplayFrameNumEnd: one,
  IsReplayPlaying: is,
  CpuUsageFG: one,
  GpuUsage: one,
  FrameRate: one,
  CarIdxTrackSurface: each,
  CarIdxLapCompleted: each,
  CarIdxLapDistPct: each,
  CarIdxPosition: each,
  CarIdxClassPosition: each,
  CarIdxEstTime: each,
  CarIdxF2Time: each,
  CarIdxLastLapTime: each,
  CarIdxBestLapTime: each,
  CarIdxBestLapNum: each,
  CarIdxQualTireCompound: each,
  CarIdxTrackSurfaceMaterial: each,
  CarIdxSteer: each,
  CarIdxGear: each,
  CarIdxRPM: each,
  CarIdxFastRepairsUsed: each,
  CarIdxPaceFlags: each,
  CarIdxPaceLine: each,
  CarIdxPaceRow: each,
  CarIdxSessionFlags: each,
  CarIdxOnPitRoad: each,
  CarIdxTireCompound: each,
  CarIdxP2P_Count: each,
  CarIdxP2P_Status: each,
} satisfies Record<string, (value: Variable) => unknown>;

type Catalogue = typeof telemetryCatalogue;
/** One reading; a variable that this simulator doesn't have is absent. */
export type Sample = { [Name in keyof Catalogue]?: ReturnType<Catalogue[Name]> };

/**
 * Asks the memory for each name in the catalogue. A variable that isn't there gets no property at
 * all, so whoever uses the sample must handle undefined and not expect a zero.
 */
export function readSample(memory: Pick<IracingMemory, 'variable'>): Sample {
  // Loosely typed, as looping over entries loses the link between a name and its type.
  const sample: Record<string, unknown> = {};
  for (const [name, read] of Object.entries(telemetryCatalogue)) {
    const variable = memory.variable(name);
    // Tests for the variable and not its value, so a reading of 0 is kept.
    if (variable) sample[name] = read(variable);
  }
  return sample;
}

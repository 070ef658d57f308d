import type { SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import type { DirectorIncident } from '#common/race/incidents/incidentRecords.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import type { DirectorContext } from './directorContext.ts';
import type { DirectorMemory } from './directorMemory.ts';
import type { CameraCandidate } from './scoreCameraTargets.ts';

/** The race as the director sees it. */
export interface DirectorView {
  standings: readonly StandingsCar[];
  focusedCarIdx: number | null;
  inReplay: boolean;
  /** A person has cut the camera a moment ago. */
  isOperatorsShot: boolean;
  sessionKind: SessionKind;
  flag: SimFlag;
  /** The start lights are on. */
  startLight: boolean;
  /** The pace car leaves at the end of this lap. */
  oneToGreen: boolean;
  radioTransmitCarIdx: number | null;
  lapsRemaining: number | null;
  /** Null without a limit of time. Races over laps can have one, too. */
  timeRemainingSec: number | null;
  finalLap: boolean;
  incidents: readonly DirectorIncident[];
  fastestLaps: readonly Pick<FastestLapEvent, 'id' | 'carIdx' | 'wallTime'>[];
  fastestSectors: readonly Pick<FastestLapEvent, 'id' | 'carIdx' | 'wallTime'>[];
}

/** What one tick of the director works with. */
export interface DirectorTick {
  memory: DirectorMemory;
  view: DirectorView;
  settings: AutoDirector;
  context: DirectorContext;
  /** The best first. */
  candidates: readonly CameraCandidate[];
  eligible: ReadonlySet<number>;
  onAirIdx: number | null;
  onAir: CameraCandidate | null;
  /** The cars that fight with the one on air: they are in the picture already. */
  companions: ReadonlySet<number>;
  now: number;
}

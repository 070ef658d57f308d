// The words of a race as they are stored, sent and compared everywhere, and the tests that go with them.

export type SimFlag = 'none' | 'green' | 'yellow' | 'red' | 'white' | 'checkered' | 'caution';
export type SessionKind = 'practice' | 'qualifying' | 'race' | 'unknown';
export type RacePhase = 'pre' | 'racing' | 'checkered' | 'cooldown' | 'unknown';
export type ReplayState = 'live' | 'paused' | 'playing';
export type TrackLoc = 'not-in-world' | 'off-track' | 'in-pit-stall' | 'approaching-pits' | 'on-track';
export type CarFlag = 'none' | 'black' | 'meatball' | 'warning' | 'dsq' | 'blue';
/** 0 single-file start, 1 double-file start, 2 single-file restart, 3 double-file restart, 4 not pacing. */
export type PaceMode = 0 | 1 | 2 | 3 | 4;
export type StartLight = 'none' | 'ready' | 'set' | 'go';
export type CountdownBinding = 'laps' | 'time';
export type PenaltyType =
  | 'driveThrough'
  | 'stopGo'
  | 'timePenalty'
  | 'lapPenalty'
  | 'endOfLine'
  | 'warning'
  | 'blackFlag'
  | 'disqualified'
  | 'other';
export type RaceCueKind =
  'green' | 'safetyCar' | 'safetyCarIn' | 'red' | 'finalLap' | 'chequered' | 'localYellow' | 'sectorClear';
export type IncidentKind =
  | 'off'
  | 'spin'
  | 'contact'
  | 'wall'
  | 'multi'
  | 'stopped'
  | 'mech'
  | 'slow'
  | 'dnf'
  | 'caution'
  | 'meatball'
  | 'penalty'
  | 'warning'
  | 'dsq'
  | 'pit';
export type PitLane = 'open' | 'closed';
export type PitCycleState = 'idle' | 'open' | 'closed';
export type FinishStatus = 'finished' | 'retired' | 'running';
export type QualLapPhase = 'unknown' | 'out' | 'hot' | 'in' | 'pit' | 'aborted';
export type QualResultKind = 'pending' | 'none' | 'first' | 'improved' | 'pole';
export type ChampionshipPhase = 'regular' | 'playoff' | 'complete';
export type FeedState = 'none' | 'idle' | 'syncing' | 'ready' | 'stale' | 'error';
export type OverlayCueMode = 'show' | 'hold' | 'off';

export const simFlags: readonly SimFlag[] = [
  'none',
  'green',
  'yellow',
  'red',
  'white',
  'checkered',
  'caution',
];
export const carFlags: readonly CarFlag[] = ['none', 'black', 'meatball', 'warning', 'dsq', 'blue'];
export const replayStates: readonly ReplayState[] = ['live', 'paused', 'playing'];
export const penaltyTypes: readonly PenaltyType[] = [
  'driveThrough',
  'stopGo',
  'timePenalty',
  'lapPenalty',
  'endOfLine',
  'warning',
  'blackFlag',
  'disqualified',
  'other',
];
export const incidentKinds: readonly IncidentKind[] = [
  'off',
  'spin',
  'contact',
  'wall',
  'multi',
  'stopped',
  'mech',
  'slow',
  'dnf',
  'caution',
  'meatball',
  'penalty',
  'warning',
  'dsq',
  'pit',
];

/** Bits of a car's `paceFlags`. */
export const paceFlag = { endOfLine: 1, freePass: 2, wavedAround: 4 } as const;

/** The position that sources write for a car without a place. */
export const UNCLASSIFIED = 999;

/** Whether the number is a real place; ask it of every position that goes on air. */
export function isPlaced(position: number | null | undefined): position is number {
  return typeof position === 'number' && position > 0 && position < UNCLASSIFIED;
}

export function isPacingMode(mode: number | null | undefined): boolean {
  return mode === 0 || mode === 1 || mode === 2 || mode === 3;
}

/** Caution or red: the flags that stop the race. */
export function isCautionFlag(flag: SimFlag): boolean {
  return flag === 'caution' || flag === 'red';
}

/** The field is lined up behind the pace car. */
export function isPacing(mode: number | null | undefined, flag: SimFlag, phase: RacePhase): boolean {
  return isPacingMode(mode) && (isCautionFlag(flag) || phase === 'pre');
}

export function isUnderCaution(mode: number | null | undefined, flag: SimFlag, phase: RacePhase): boolean {
  return isCautionFlag(flag) || isPacing(mode, flag, phase);
}

/** The field lines up for a restart, not for the first start. */
export function isRestartPace(mode: number | null | undefined): boolean {
  return mode === 2 || mode === 3;
}

/** Null when the sun's height is not known. */
export function isNight(solarAltitudeRad: number | null): boolean | null {
  if (solarAltitudeRad === null) return null;
  return Number.isFinite(solarAltitudeRad) && solarAltitudeRad <= 0;
}

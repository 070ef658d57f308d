// The automatic director as all windows see it: what it shows, what comes next, and how long it keeps still. The control
// window runs it.
import type { DeskState } from '#common/domain/live/deskState.ts';
import type { CameraSituation } from '#common/domain/scene/autoDirector.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { askDesk, readDeskPart } from '../../core/live/deskPart.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

export interface NarratedCar {
  readonly carIdx: number;
  /** The car's number. */
  readonly num: string;
  readonly driver: string;
  readonly reason: CameraSituation;
}

interface NarratedShots {
  /** `position`: within the class. */
  readonly now: (NarratedCar & { readonly position: number }) | null;
  /** `camera`: the name of its group; empty when the simulator keeps the one that it has. */
  readonly next: (NarratedCar & { readonly camera: string }) | null;
  /** An incident that the director leaves out. */
  readonly override: NarratedCar | null;
}

/** Times are of the service's clock, in ms; 0 = none. */
export interface DirectorState extends NarratedShots {
  readonly pausedUntil: number;
  readonly nextCutAt: number;
}

export interface DirectorNarration extends NarratedShots {
  /** What is left of the pause; 0 = none. */
  readonly pausedMs: number;
  /** Until the next cut. */
  readonly dwellMs: number;
}

export interface DirectorRequest extends Fields {
  /** 0: it may go on at once. */
  readonly pauseMs?: number;
  /** The camera group that the operator wants for the next cars, too. */
  readonly angle?: number;
}

export const idleDirector: DirectorState = {
  now: null,
  next: null,
  override: null,
  pausedUntil: 0,
  nextCutAt: 0,
};

const ask = (request: DirectorRequest) => askDesk('autoDirector', request);

/** The operator has chosen a camera: the next cars are shown from it, too. */
export function keepAngle(group: number): void {
  ask({ angle: group });
}

/** Leaves the camera to the operator for so long; never shortens a pause. */
export function pauseAutoDirector(ms: number): void {
  ask({ pauseMs: ms });
}

export function resumeAutoDirector(): void {
  ask({ pauseMs: 0 });
}

export function readDirectorNarration(): DirectorNarration {
  return narrationAt(stateIn(getOverlayHubClient().lastPayload('desk')), serviceNow());
}

export function narrationAt(
  { pausedUntil, nextCutAt, ...shots }: DirectorState,
  now: number,
): DirectorNarration {
  return { ...shots, pausedMs: Math.max(0, pausedUntil - now), dwellMs: Math.max(0, nextCutAt - now) };
}

export function useDirectorState(): DirectorState {
  return useTopic('desk', stateIn) ?? idleDirector;
}

function stateIn(desk: DeskState | null): DirectorState {
  return readDeskPart<DirectorState>('autoDirector', desk) ?? idleDirector;
}

// The camera's walk along the grid before the race, from car to car. One for the page: panels and keys steer the same.
import { useSyncExternalStore } from 'react';
import { findCameraGroup } from '#common/domain/control/cameraGroups.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { DirectorPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import type { GridWalk } from '#common/domain/scene/gridWalk.ts';
import { listeners } from '#common/lib/listeners.ts';
import { preRaceSession } from '#common/race/sceneMoment.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { onManualCamera, sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { pauseAutoDirector, resumeAutoDirector } from './directorPause.ts';

export interface GridWalkState {
  readonly active: boolean;
  readonly index: number;
  readonly total: number;
  readonly carNumber: string | null;
}

/** Stands for the walk in `quickSequences`. */
export const GRID_WALK_ID = 'grid-walk';

/** The automatic director comes back only after the next car has been due. */
const SPARE_MS = 3000;

const idle: GridWalkState = { active: false, index: 0, total: 0, carNumber: null };
const changes = listeners<void>();
let state = idle;
let cars: readonly Pick<StandingsCar, 'carNumber' | 'carIdx'>[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
let dwellMs = 0;
let group: number | null = null;
let stopWatching = () => {};
let isSending = false;
/** The service hasn't told of the walk's own cut yet. */
let isCutUnheard = false;

/** From the first place on; during a race without those that are in the pits. */
export function gridWalkCars(field: readonly StandingsCar[], preRace: boolean): StandingsCar[] {
  return field
    .filter(({ position, trackLoc, onPitRoad, isSpectator }) => {
      const isThere = isPlaced(position) && trackLoc !== 'not-in-world' && !isSpectator;
      return isThere && (preRace || !onPitRoad);
    })
    .sort((a, b) => a.position - b.position);
}

export type GridWalkRefusal = 'replay' | 'camera';

/** Why it can't start now; null when it can. */
export function gridWalkRefusal(
  { camera }: GridWalk,
  groups: readonly CameraGroup[],
  replay: DirectorPayload['replay']['state'] | undefined,
): GridWalkRefusal | null {
  if (replay !== undefined && replay !== 'live') return 'replay';
  return camera && !findCameraGroup(groups, camera) ? 'camera' : null;
}

export function startGridWalk(
  settings: GridWalk,
  groups: readonly CameraGroup[],
  field: readonly StandingsCar[],
  { preRace }: { preRace: boolean },
): void {
  cars = gridWalkCars(field, preRace);
  dwellMs = settings.dwellSec * 1000;
  group = findCameraGroup(groups, settings.camera)?.num ?? null;
  stopWatching();
  show(0);
  if (state.active) stopWatching = watch(preRace);
}

/** The start of the race ends the walk, and so does whoever cuts to another car, in this window or elsewhere. */
function watch(preRace: boolean): () => void {
  const client = getOverlayHubClient();
  let handUntil = client.lastPayload('director')?.externalOverrideUntil ?? null;
  const leaves = [
    client.on('session', (session) => {
      if (preRace && preRaceSession(session) === null) stopGridWalk();
    }),
    client.on('director', ({ externalOverrideUntil }) => {
      if (externalOverrideUntil === handUntil) return;
      handUntil = externalOverrideUntil;
      if (isCutUnheard) isCutUnheard = false;
      else end();
    }),
    onManualCamera(() => {
      if (!isSending) end();
    }),
  ];
  return () => {
    for (const leave of leaves) leave();
  };
}

/** Behind the last car it ends. */
export function nextOnGridWalk(): void {
  if (state.active) show(state.index + 1);
}

export function stopGridWalk(): void {
  if (!state.active) return;
  end();
  resumeAutoDirector();
}

/** The automatic director stays where it is: the picture belongs to whoever has cut. */
function end(): void {
  clearTimeout(timer);
  stopWatching();
  set(idle);
}

export function useGridWalk(): GridWalkState {
  return useSyncExternalStore(changes.subscribe, () => state);
}

function show(index: number): void {
  clearTimeout(timer);
  const car = cars[index];
  if (!car) {
    stopGridWalk();
    return;
  }
  const { carNumber, carIdx: ci } = car;
  set({ active: true, index, total: cars.length, carNumber });
  pauseAutoDirector(dwellMs + SPARE_MS);
  isSending = true;
  // 0 keeps the camera that runs.
  sendDirectorCommand('cam-number', { n: carNumber, ci, group: group ?? 0 });
  isSending = false;
  isCutUnheard = true;
  timer = setTimeout(() => show(index + 1), dwellMs);
}

function set(next: GridWalkState): void {
  state = next;
  changes.emit();
}

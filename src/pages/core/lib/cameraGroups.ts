import { useSyncExternalStore } from 'react';
import type { CameraGroup } from '../../../common/domain/live/simState.ts';
import { isRecord } from '../../../common/lib/isRecord.ts';
import { keepSame } from '../../../common/lib/keepSame.ts';
import { listeners } from '../../../common/lib/listeners.ts';
import { useTopic } from '../live/topicHooks.ts';
import { fetchAnswer } from './fetchAnswer.ts';

const POLL_MS = 5000;

let groups: readonly CameraGroup[] = [];
let users = 0;
let poll: ReturnType<typeof setInterval> | undefined;
const changes = listeners<void>();

/** The simulator's camera groups; empty until it has named some. The page asks for them once for all components. */
export function useCameraGroups(): readonly CameraGroup[] {
  return useSyncExternalStore(follow, () => groups);
}

/** The group that is on air now. */
export function useCameraGroupName(): string | null {
  const num = useTopic('director', (director) => director.camGroupNumber);
  return useCameraGroups().find((group) => group.num === num)?.name ?? null;
}

/** The group to cut to for a picture from beside the track. */
export function tvCameraGroup(all: readonly CameraGroup[]): CameraGroup | null {
  const isTv = /^tv/i;
  return all.find(({ name }) => name === 'TV1') ?? all.find(({ name }) => isTv.test(name)) ?? null;
}

const onboardHints = ['cockpit', 'roll bar', 'gyro', 'nose', 'gearbox', 'susp'];

/** Whether the group's cameras are mounted on the car. */
export function isOnboardGroup(name: string): boolean {
  return onboardHints.some((hint) => name.toLowerCase().includes(hint));
}

function follow(onChange: () => void): () => void {
  const stop = changes.subscribe(onChange);
  if (users++ === 0) {
    void refresh();
    poll = setInterval(refresh, POLL_MS);
  }
  return () => {
    stop();
    if (--users === 0) clearInterval(poll);
  };
}

async function refresh(): Promise<void> {
  const answer = await fetchAnswer('/api/director/cameras');
  const found = Array.isArray(answer?.groups) ? answer.groups.filter(isCameraGroup) : [];
  // The simulator is silent about them while it loads a session.
  if (found.length === 0) return;
  const next = keepSame(groups, found);
  if (next === groups) return;
  groups = next;
  changes.emit();
}

function isCameraGroup(value: unknown): value is CameraGroup {
  return isRecord(value) && typeof value.num === 'number' && typeof value.name === 'string';
}

import { useSyncExternalStore } from 'react';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import { onboardCameraHints } from '#common/domain/scene/cameraRules.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { useTopic } from '../live/topicHooks.ts';
import { fetchAnswer } from '../server/fetchAnswer.ts';
import { polledAnswer } from '../server/polledAnswer.ts';

const POLL_MS = 5000;

const groups = polledAnswer<readonly CameraGroup[]>([], POLL_MS, async () => {
  const answer = await fetchAnswer('/api/director/cameras');
  const found = Array.isArray(answer?.groups) ? answer.groups.filter(isCameraGroup) : [];
  // The simulator is silent about them while it loads a session.
  return found.length > 0 ? found : null;
});

/** The simulator's camera groups; empty until it has named some. The page asks for them once for all components. */
export function useCameraGroups(): readonly CameraGroup[] {
  return useSyncExternalStore(groups.follow, groups.read);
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

/** Whether the group's cameras are mounted on the car. */
export function isOnboardGroup(name: string): boolean {
  return onboardCameraHints.some((hint) => name.toLowerCase().includes(hint));
}

function isCameraGroup(value: unknown): value is CameraGroup {
  return isRecord(value) && typeof value.num === 'number' && typeof value.name === 'string';
}

// The simulator numbers its camera groups anew in each session: settings remember them by name.
import type { CameraGroup } from '../live/simState.ts';

/** "TV 1", "tv1" and "TV-1" are one group. */
export function normaliseGroupName(name: string): string {
  return name.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '');
}

/** The group of that name, else the first whose name contains it. */
export function findCameraGroup(groups: readonly CameraGroup[], name: string): CameraGroup | undefined {
  const wanted = normaliseGroupName(name);
  if (!wanted) return undefined;
  return (
    groups.find((group) => normaliseGroupName(group.name) === wanted) ??
    groups.find((group) => normaliseGroupName(group.name).includes(wanted))
  );
}

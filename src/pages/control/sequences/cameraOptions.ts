import type { CameraGroup } from '#common/domain/live/simState.ts';

/** By name. One that this session doesn't have stays there to be seen; `none` stands for no camera. */
export function cameraOptions(groups: readonly CameraGroup[], chosen: string, none: string) {
  const names = groups.map(({ name }) => name);
  const known = chosen && !names.includes(chosen) ? [chosen, ...names] : names;
  const options = known.map((name) => ({ value: name, label: name }));
  return chosen && groups.length > 0 ? options : [{ value: '', label: none }, ...options];
}

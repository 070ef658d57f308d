// The simulator's camera groups for each type of shot.
import { findCameraGroup } from '#common/domain/control/cameraGroups.ts';
import type { CameraGroup } from '#common/domain/live/simState.ts';
import type { AutoDirector, CameraSituation, CameraType } from '#common/domain/scene/autoDirector.ts';
import { tvCameraGroup } from '../../core/cameras/cameraGroups.ts';

/**
 * The names are tried in this order and those without a group are left out. A type with several
 * names can vary its camera from shot to shot, one with a single name cannot.
 */
const groupNames: Readonly<Record<CameraType, readonly string[]>> = {
  mixedTv: ['TV Mixed', 'TV1', 'TV2', 'TV3'],
  close: ['TV1'],
  medium: ['TV2'],
  far: ['TV3'],
  cockpit: ['Cockpit'],
  rollBar: ['Roll Bar'],
  nose: ['Nose'],
  chase: ['Chase'],
  farChase: ['Far Chase'],
  gearbox: ['Gearbox'],
  scenic: ['Scenic'],
  blimp: ['Blimp'],
  chopper: ['Chopper'],
  pits: ['Pit Lane'],
  startFinish: ['TV Static'],
};

export interface ShotContext {
  readonly cameras: readonly CameraGroup[];
  readonly settings: Pick<AutoDirector, 'cameraPrefs' | 'autoCameraAngle'>;
}

/**
 * The random source can be handed in to make the choice predictable. It must stay below 1, since
 * it is scaled to an index: 0.5 with four groups gives the third.
 */
export function createShotCameras(random: () => number = Math.random) {
  // Keeps the name and not the group, so the choice survives a new camera list.
  const upcoming = new Map<CameraSituation, string>();

  function pick(situation: CameraSituation, groups: readonly CameraGroup[]): CameraGroup | undefined {
    const group = groups[Math.floor(random() * groups.length)];
    // With no groups the index finds nothing, and the earlier choice stays.
    if (group) upcoming.set(situation, group.name);
    return group;
  }

  return {
    /** Null: the simulator keeps its camera. The answer stays the same until the shot is taken. */
    groupFor(situation: CameraSituation, context: ShotContext): CameraGroup | null {
      const groups = choices(situation, context);
      // A remembered camera counts only while it is still among the choices. After a change of
      // shot type it is not found, and a new one is picked.
      const known = groups.find(({ name }) => name === upcoming.get(situation));
      // Also the answer when the situation is switched off, because the choices are empty then.
      const usual = context.settings.autoCameraAngle ? tvCameraGroup(context.cameras) : null;
      return known ?? pick(situation, groups) ?? usual;
    },
    /** The next shot of this kind takes another camera where there are several. */
    taken(situation: CameraSituation, context: ShotContext) {
      const groups = choices(situation, context);
      // Leaves out the camera just used. If it was the only one, the pick falls back to the full
      // list and repeats it.
      const others = groups.filter(({ name }) => name !== upcoming.get(situation));
      pick(situation, others.length > 0 ? others : groups);
    },
  };
}

function choices(situation: CameraSituation, { cameras, settings }: ShotContext): CameraGroup[] {
  const { enabled, situations } = settings.cameraPrefs;
  const shot = situations[situation];
  if (!enabled || !shot.enabled) return [];
  const found = groupNames[shot.type].map((name) => findCameraGroup(cameras, name));
  // Two names may find the same group. Kept twice, it would be picked twice as often.
  return [...new Set(found.filter((group) => group !== undefined))];
}

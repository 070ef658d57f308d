// The cameras of the simulated race: which car and which group are shown, and whether the display is.
import type { CameraGroup } from '#common/domain/live/simState.ts';

// biome-ignore format: one list, numbered from 1
const groupNames = ['Nose', 'Gearbox', 'Roll Bar', 'LF Susp', 'RF Susp', 'Gyro', 'Cockpit', 'Scenic', 'TV1', 'TV2', 'TV3', 'TV Static', 'TV Mixed', 'Pit Lane', 'Blimp', 'Chopper', 'Chase', 'Far Chase', 'Rear Chase'];

export const cameraGroups: CameraGroup[] = groupNames.map((name, i) => ({ num: i + 1, name }));

/** Bit of the camera state: the simulator's own display is hidden. */
export const UI_HIDDEN = 0x8;
const FIRST_GROUP = groupNames.indexOf('TV1') + 1;

export class Cameras {
  carIdx: number | null = null;
  groupNumber = FIRST_GROUP;
  state = 0;

  /** A group of 0 keeps the present one. */
  cut(carIdx: number | undefined, group: number): void {
    if (carIdx !== undefined) this.carIdx = carIdx;
    if (cameraGroups.some(({ num }) => num === group)) this.groupNumber = group;
  }

  hideUi(hidden: boolean): void {
    this.state = hidden ? this.state | UI_HIDDEN : this.state & ~UI_HIDDEN;
  }

  toggleUi(): void {
    this.state ^= UI_HIDDEN;
  }
}

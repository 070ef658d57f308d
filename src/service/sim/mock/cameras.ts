// The cameras of the simulated race: which car and which group are shown, and whether the display is.
import { type CameraGroup, SIM_UI_HIDDEN } from '#common/domain/live/simState.ts';

// biome-ignore format: one list, numbered from 1
const groupNames = ['Nose', 'Gearbox', 'Roll Bar', 'LF Susp', 'RF Susp', 'Gyro', 'Cockpit', 'Scenic', 'TV1', 'TV2', 'TV3', 'TV Static', 'TV Mixed', 'Pit Lane', 'Blimp', 'Chopper', 'Chase', 'Far Chase', 'Rear Chase'];

export const cameraGroups: CameraGroup[] = groupNames.map((name, i) => ({ num: i + 1, name }));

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
    this.state = hidden ? this.state | SIM_UI_HIDDEN : this.state & ~SIM_UI_HIDDEN;
  }

  toggleUi(): void {
    this.state ^= SIM_UI_HIDDEN;
  }
}

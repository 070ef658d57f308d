import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import { isUnderWay } from '#common/race/raceStates.ts';

/** A flag that a banner can call. */
export type BannerFlag = Exclude<SimFlag, 'none'>;

export interface FlagWords {
  readonly labelKey: string;
  readonly subKey: string;
}

// biome-ignore format: one flag a line
export const FLAG_COPY: Readonly<Record<BannerFlag, FlagWords>> = {
  green: { labelKey: 'overlay.banner.greenFlag', subKey: 'overlay.banner.sub.trackIsClear' },
  yellow: { labelKey: 'overlay.banner.yellowFlag', subKey: 'overlay.flags.sub.caution' },
  caution: { labelKey: 'overlay.banner.fullCourseYellow', subKey: 'overlay.flags.sub.caution' },
  red: { labelKey: 'overlay.banner.redFlag', subKey: 'overlay.flags.sub.sessionStopped' },
  white: { labelKey: 'overlay.banner.whiteFlag', subKey: 'overlay.progress.finalLap' },
  checkered: { labelKey: 'overlay.banner.chequeredFlag', subKey: 'overlay.flags.sub.finish' },
};

/** What stands below the end of practice or qualifying: from the flag on, whoever is on a lap may still finish it, and take pole with it. */
export function endOfSessionNoteKey(phase: RacePhase): string {
  // The phase comes a moment after the flag.
  return isUnderWay(phase) ? 'overlay.flags.sub.finalLaps' : 'overlay.flags.sub.sessionComplete';
}

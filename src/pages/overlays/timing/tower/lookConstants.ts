// Sizes, times and bounds that several looks of the timing tower agree on.
import type { SessionKind } from '#common/domain/enums.ts';

/** What the head of a look calls the session. */
export const sessionLabelKeys: Readonly<Record<SessionKind, string>> = {
  practice: 'overlay.session.practice',
  qualifying: 'overlay.session.qualifying',
  race: 'overlay.session.race',
  unknown: 'overlay.session.race',
};

/** Px that the operator may give the narrow touring-car tower; other widths are ignored. */
const TOURING_CAR_WIDTH = { min: 120, max: 360 } as const;

/** Beside a name. */
export const FASTEST_SIGN_PX = 21;

/** Norvane tower, px. */
export const NORVANE_ROW_PX = 36;
export const NORVANE_HEAD_PX = 86;
export const NORVANE_COLUMN_HEAD_PX = 26;
/** Of the strip below the head: while it tells a flag, and while all is green. */
export const NORVANE_FLAG_PX = { told: 26, green: 5 } as const;
export const NORVANE_CHANGE_MS = 5000;

/** Pylon tower: rows stand at slot × step, px. */
export const PYLON_ROW_STEP_PX = 53;
/** Letters; longer names are set narrower. */
export const PYLON_LONG_NAME = 10;
/** From row to row, as a statistic pops out. */
export const PYLON_POPOUT_DELAY_MS = 85;

/** The width that the operator has given the touring-car tower; undefined for one that it can't take. */
export function touringCarWidth(w: number | undefined): number | undefined {
  const { min, max } = TOURING_CAR_WIDTH;
  return w !== undefined && w >= min && w <= max ? w : undefined;
}

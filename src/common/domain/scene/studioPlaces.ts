// Where the Jask studio puts what stands at the foot of the picture. Its look has a tower that reaches down there: other
// looks don't, and get their own places back.
import equal from 'fast-deep-equal';
import type { ThemeId } from '../themes/registry.ts';
import { defaultBoxes, type LayoutBox } from './layout.ts';
import type { SceneConfig } from './sceneConfig.ts';

/** The look that the studio is made for. */
export const studioTheme: ThemeId = 'kelp';

/**
 * The tower has cards of its own below it: these must be no wider. What stands at the foot moves beside it, as wide as the
 * tower is with few rows and with the arrow of the followed car; the driver card then reaches the place of the pit stops,
 * which stand above it.
 */
export const studioPlaces = {
  'driver-card': { x: 440, y: 0, scale: 1 },
  'laps-led': { x: 440, y: 0, scale: 1 },
  'stayed-out': { x: 440, y: 0, scale: 1 },
  'pit-popup': { x: 0, y: -168, scale: 1 },
} as const satisfies Record<string, LayoutBox>;

/** Its tower is narrow: at this size others lie under what stands beside and below them. */
export const studioTower = { scale: 1 } as const satisfies LayoutBox;

/** Beside a narrower tower: shows that were set up earlier still have it. */
const FORMER_X = 384;

/** What changes about the layout when another look than `from` is chosen: what the operator has moved since stays. */
export function leaveStudioPlaces(layout: SceneConfig['layout'], from: string): SceneConfig['layout'] {
  const foot = Object.entries(studioPlaces).flatMap(([key, wanted]) => {
    const former = wanted.x === 0 ? wanted : { ...wanted, x: FORMER_X };
    const isThere = standsAt(layout[key], wanted) || standsAt(layout[key], former);
    return isThere ? [[key, placedAt(layout[key], { x: 0, y: 0, scale: 1 })]] : [];
  });
  // In any other look this size is the operator's own choice.
  const hasStudioTower = from === studioTheme && standsAt(layout.leaderboard, studioTower);
  const { scale } = defaultBoxes.leaderboard;
  return {
    ...Object.fromEntries(foot),
    ...(hasStudioTower && { leaderboard: placedAt(layout.leaderboard, { scale }) }),
  };
}

/** What else the operator has set about it stays. */
export function placedAt(box: LayoutBox = {}, wanted: LayoutBox): LayoutBox {
  const { scaleX, scaleY, ax, ay, ...others } = box;
  const { scale = 1 } = wanted;
  return {
    ...others,
    ...wanted,
    // The size of one axis alone wins over the size of both.
    ...(scaleX !== undefined && { scaleX: scale }),
    ...(scaleY !== undefined && { scaleY: scale }),
    // So does a place on the stage over one beside the usual place.
    ...(wanted.x === undefined && { ...(ax !== undefined && { ax }), ...(ay !== undefined && { ay }) }),
  };
}

export function standsAt(box: LayoutBox = {}, wanted: LayoutBox): boolean {
  const whole = { x: 0, y: 0, scale: 1 };
  return equal({ ...whole, ...box }, { ...whole, ...placedAt(box, wanted) });
}

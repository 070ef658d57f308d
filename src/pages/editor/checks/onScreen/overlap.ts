// Whether the graphic gets in the way of others that are switched on.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point } from '#common/document/format/style.ts';
import { type Rect, sharedRect, union } from '#common/lib/rects.ts';
import type { PreflightFinding } from '../findings.ts';
import { moveBy } from '../fixes/mend.ts';
import { moveGraphic } from '../fixes/moveGraphic.ts';
import type { OnScreenGraphic, Placement } from './board.ts';
import { findClearSpot } from './clearSpot.ts';
import { showsFocusedDriver } from './showsFocusedDriver.ts';
import { canMeet } from './together.ts';

const preflight = 'control.te.preflight.';
const air = 'control.te.check.air.';

/** The graphic that is checked, as it stands on the picture. */
export interface PlacementContext extends Pick<OnScreenGraphic, 'parts' | 'region' | 'when'> {
  readonly scale: Placement['scale'];
}

export const overlapId = 'overlap';

/** So many are named; the others are counted. */
const NAMED = 3;

/** Two claims of one area are never on screen together: one waits for the other. */
const meets = (own: Pick<PlacementContext, 'region' | 'when'>, other: OnScreenGraphic) =>
  !(own.region && other.region?.region === own.region.region) && canMeet(own.when, other.when);

/** Frames touch without hiding anything until they share that part of the smaller one … */
const HIDDEN = 0.03;
/** … or a strip that is wider than this, px: along a whole tower it cuts off the last digits of all rows. */
const EDGE = 4;

const covers = (a: Rect) => (b: Rect) => {
  const shared = sharedRect(a, b);
  if (!shared) return false;
  const isWide = Math.min(shared.w, shared.h) > EDGE;
  return isWide || shared.w * shared.h > HIDDEN * Math.min(a.w * a.h, b.w * b.h);
};

/** Those that it would lie over, or lie under. */
export function coveredBy(
  own: PlacementContext,
  others: readonly OnScreenGraphic[],
): readonly OnScreenGraphic[] {
  return others.filter(
    (other) => own.parts.some((part) => other.parts.some(covers(part))) && meets(own, other),
  );
}

/** `margin`: kept free at the edges of the picture; null while it isn't known yet where everything stands. */
export function checkOverlap(
  id: string,
  own: PlacementContext,
  others: readonly OnScreenGraphic[],
  margin: Point | null,
): PreflightFinding | null {
  const covered = coveredBy(own, others);
  const whole = own.parts.reduce<Rect | null>((all, part) => union(all, part), null);
  if (covered.length === 0 || !whole) return null;
  const obstacles = others.filter((other) => meets(own, other)).flatMap(({ parts }) => parts);
  const spot = margin && findClearSpot(whole, obstacles, margin);
  const dx = Math.round((spot?.by.x ?? 0) / (own.scale.x || 1));
  const dy = Math.round((spot?.by.y ?? 0) / (own.scale.y || 1));
  const isMovable = dx !== 0 || dy !== 0;
  const names = covered.slice(0, NAMED).map(({ name }) => name);
  const more = covered.length - names.length;
  const isTimed = covered.every(({ when }) => when !== null);
  return {
    id: overlapId,
    check: 'overlap',
    category: 'layout',
    severity: 'advisory',
    text: {
      key: `${preflight}overlap${more > 0 ? 'More' : ''}${covered.some(({ grown }) => grown) ? 'Grown' : ''}`,
      vars: { names: names.join(', '), more },
    },
    onAir: {
      key: `${air}overlap${isMovable ? (spot?.isFree ? 'Move' : 'Least') : ''}${isTimed ? 'When' : ''}`,
    },
    overlayKey: id,
    place: { kind: 'layout', overlayKey: id },
    mends: isMovable ? [moveBy('moveClear', (doc) => moveGraphic(doc, { x: dx, y: dy }))] : [],
  };
}

export function checkSameDriver(
  doc: GraphicDoc,
  own: Pick<PlacementContext, 'region' | 'when'>,
  others: readonly OnScreenGraphic[],
): PreflightFinding | null {
  if (canvasOffAir(doc) || !showsFocusedDriver(doc)) return null;
  const same = others.filter((other) => other.driver && meets(own, other));
  if (same.length === 0) return null;
  const names = same.slice(0, NAMED).map(({ name }) => name);
  return {
    id: 'same-driver',
    check: 'sameDriver',
    category: 'layout',
    severity: 'advisory',
    text: {
      key: `${preflight}sameDriver`,
      one: `${preflight}sameDriverOne`,
      vars: { names: names.join(', '), count: same.length },
    },
    onAir: { key: `${air}sameDriver` },
    overlayKey: doc.id,
    place: { kind: 'layout', overlayKey: doc.id },
  };
}

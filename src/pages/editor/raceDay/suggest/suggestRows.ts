/*
 * Offers one choice control that changes the row count of the largest usable list. Neighbours are
 * first sorted into those that stretch with the list and those that slide down. Counts that don't
 * fit the canvas are then dropped, and each one left becomes an option with patches for every
 * element affected. The result is null as soon as the layout can't be followed or fewer than two
 * counts remain.
 */
import type { ControlOption, QuickControl } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { controlLimits, listLimits } from '#common/document/format/limits.ts';
import type { Frame } from '#common/document/format/style.ts';

const usualCounts = [3, 5, 6, 8, 10, 12, 15, 18, 20, 22, 25, 30];
const LEAST_ROWS = 3;
const MOST_OPTIONS = 6;
/** Below the graphic, px. */
const MARGIN = 16;
/** So far beside the list others still belong to it, px. */
const REACH = 80;

/** How many rows a list has: surfaces behind it grow along, and what stands below it moves. */
export function suggestRows(
  elements: readonly GraphicElement[],
  eligible: ReadonlySet<string>,
  canvasHeight: number,
): QuickControl | null {
  const areaOf = ({ frame }: GraphicElement) => frame.w * frame.h;
  const [first, ...rest] = elements.filter(
    (element): element is RepeaterElement =>
      element.type === 'repeater' && eligible.has(element.id) && !element.off,
  );
  if (!first) return null;
  // The strict comparison keeps the earlier list when two have the same area.
  const list = rest.reduce((large, one) => (areaOf(one) > areaOf(large) ? one : large), first);
  const { rowCount, rowHeight, rowGap = 0, columns = 1, frame } = list;
  const step = rowHeight + rowGap;
  if (columns > 1 || !Number.isFinite(rowCount) || !(step > 0)) return null;

  const bottom = frame.y + frame.h;
  const near = elements.filter(
    (other) =>
      other !== list &&
      !other.off &&
      other.frame.x < frame.x + frame.w + REACH &&
      other.frame.x + other.frame.w > frame.x - REACH,
  );
  // Stretches: starts no lower than the list (1 px of tolerance) and ends between half a step
  // above its bottom and three steps below. With a step of 40 and a bottom of 400, that is 380 to
  // 520.
  const grows = near.filter((other) => {
    const below = other.frame.y + other.frame.h - bottom;
    return other.frame.y <= frame.y + 1 && below >= -step / 2 && below <= 3 * step;
  });
  const follows = near.filter((other) => !grows.includes(other) && other.frame.y >= bottom - 2);
  const moved = [...grows, ...follows];
  // One neighbour that may not be patched rules out the whole control, since the others would move
  // without it. The added 1 is the list itself.
  if (moved.some(({ id }) => !eligible.has(id)) || moved.length + 1 > controlLimits.targets) return null;

  const lowest = Math.max(bottom, ...moved.map((other) => other.frame.y + other.frame.h));
  const leastHeight = Math.min(frame.h, ...grows.map((other) => other.frame.h));
  const ofList = list.list.type === 'topN' ? list.list.n : undefined;
  const most = Math.min(listLimits.rows, ofList ?? listLimits.rows);
  // From 10 to 15 rows with a step of 40 the shift is 200: a lowest edge of 700 becomes 900,
  // within 1080 - 16 = 1064. A negative shift must leave the flattest stretching element some
  // height.
  const fits = (count: number) => {
    const shift = (count - rowCount) * step;
    return leastHeight + shift > 0 && lowest + shift <= canvasHeight - MARGIN;
  };
  const counts = [...new Set([...usualCounts, rowCount])].filter(
    (count) => count >= LEAST_ROWS && count <= most && fits(count),
  );
  if (counts.length < 2 || !counts.includes(rowCount)) return null;
  // Ties go to the smaller count. With 10 rows and everything fitting, 5, 6, 8, 10, 12 and 15
  // stay. The present count has distance 0, so the cut can't drop it.
  const nearest = counts
    .toSorted((a, b) => Math.abs(a - rowCount) - Math.abs(b - rowCount) || a - b)
    .slice(0, MOST_OPTIONS)
    .toSorted((a, b) => a - b);

  // Patches carry whole frames worked out from the present layout, so picking one option after
  // another doesn't add up the shifts.
  const options = nearest.map((count): ControlOption => {
    const shift = (count - rowCount) * step;
    const taller = (of: Frame) => ({ ...of, h: of.h + shift });
    return {
      id: `rows-${count}`,
      label: `${count} rows`,
      patches: [
        { elementId: list.id, set: { rowCount: count, frame: taller(frame) } },
        ...grows.map((other) => ({ elementId: other.id, set: { frame: taller(other.frame) } })),
        ...follows.map((other) => ({
          elementId: other.id,
          set: { frame: { ...other.frame, y: other.frame.y + shift } },
        })),
      ],
    };
  });
  return { id: 'rows', label: 'Rows', kind: 'choice', options, value: `rows-${rowCount}` };
}

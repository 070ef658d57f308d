// Puts the selected elements in line, or at even distances.
import type { Frame } from '#common/document/format/style.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../edit.ts';
import { changeSiblings } from '../siblings.ts';
import { boundsOf, keptIn } from './keptIn.ts';

/**
 * The first three move an element along x, the others along y.
 */
export type AlignMode = 'left' | 'hcenter' | 'right' | 'top' | 'vmiddle' | 'bottom';

/** To the edges or the middle of what they take together. Locked ones count there, and stay. */
export const align = (mode: AlignMode): Edit => arranged(2, (frames) => alignFrames(frames, mode));

/** The first and the last keep their places. */
export const distribute = (axis: 'h' | 'v'): Edit => arranged(3, (frames) => distributeFrames(frames, axis));

/** Each to the edges or the middle of what it stands in. */
export const alignToBox =
  (mode: AlignMode): Edit =>
  (doc, selection) =>
    changeSiblings(doc, selection, (siblings, box) =>
      mapSame(siblings, (element) =>
        box && !element.locked && selection.ids.includes(element.id)
          ? patched(element, {
              frame: { ...element.frame, ...places[mode]({ x: 0, y: 0, ...box }, element.frame) },
            })
          : element,
      ),
    );

/**
 * The frame shared by align and distribute: picks the selected siblings, lets `arrange` work on
 * their frames and writes the results back. `arrange` must return as many frames as it gets, in
 * the same order, since they are matched by index.
 */
function arranged(fewest: number, arrange: (frames: readonly Frame[]) => readonly Frame[]): Edit {
  return (doc, selection) =>
    changeSiblings(doc, selection, (siblings, box) => {
      const chosen = siblings.filter(({ id }) => selection.ids.includes(id));
      // Without a box, or with fewer than needed, the very same array goes back as a sign that
      // nothing changed.
      if (!box || chosen.length < fewest) return siblings;
      const frames = arrange(chosen.map(({ frame }) => frame));
      const next = siblings.map((element) => {
        // An element that isn't selected has the index -1, which finds no frame, so it is left as
        // it is.
        const frame = frames[chosen.indexOf(element)];
        if (!frame || element.locked) return element;
        // Each frame passes through keptIn after the arranging, so the final place may differ from
        // the one worked out.
        const [kept = element] = keptIn(box, [{ ...element, frame }]);
        return patched(element, { frame: kept.frame });
      });
      return next.some((element, index) => element !== siblings[index]) ? next : siblings;
    });
}

/**
 * Each gives only the coordinate it changes, to be spread over the old frame. The bounds are
 * either those of the selection or a whole box starting at 0, 0.
 */
const places: Readonly<Record<AlignMode, (bounds: Frame, frame: Frame) => Partial<Frame>>> = {
  left: ({ x }) => ({ x }),
  // Rounded to whole pixels: in bounds at x 100 and 300 wide, a frame 101 wide gets 100 + 199 / 2
  // = 199.5, so 200.
  hcenter: ({ x, w }, frame) => ({ x: Math.round(x + (w - frame.w) / 2) }),
  right: ({ x, w }, frame) => ({ x: x + w - frame.w }),
  top: ({ y }) => ({ y }),
  vmiddle: ({ y, h }, frame) => ({ y: Math.round(y + (h - frame.h) / 2) }),
  bottom: ({ y, h }, frame) => ({ y: y + h - frame.h }),
};

function alignFrames(frames: readonly Frame[], mode: AlignMode): readonly Frame[] {
  const bounds = boundsOf(frames.map((frame) => ({ frame })));
  if (!bounds || frames.length < 2) return frames;
  return frames.map((frame) => ({ ...frame, ...places[mode](bounds, frame) }));
}

/** With the same gap from each to the next; where there is no room, they overlap evenly. */
function distributeFrames(frames: readonly Frame[], axis: 'h' | 'v'): readonly Frame[] {
  const [place, size] = axis === 'h' ? (['x', 'w'] as const) : (['y', 'h'] as const);
  // A sorted copy by the near edge, so the order of selection doesn't matter and `frames` keeps
  // its own order for the result.
  const order = frames.toSorted((a, b) => a[place] - b[place]);
  const [first, last] = [order[0], order.at(-1)];
  if (!first || !last || frames.length < 3) return frames;
  const taken = frames.reduce((sum, frame) => sum + frame[size], 0);
  // For frames at 0, 150 and 400 that are 100, 50 and 100 wide, the span is 500 and 250 of it is
  // taken, so the gap is 250 / 2 = 125 and the places become 0, 225 and 400. A negative gap gives
  // the overlap.
  const gap = (last[place] + last[size] - first[place] - taken) / (frames.length - 1);
  const moved = new Map<Frame, Frame>();
  let next = first[place];
  for (const frame of order) {
    // Only the stored place is rounded. `next` keeps its fraction, so rounding errors don't add up
    // along the row.
    moved.set(frame, { ...frame, [place]: Math.round(next) });
    next += frame[size] + gap;
  }
  // Back in the order of the input, which arranged relies on to match frames with elements.
  return frames.map((frame) => moved.get(frame) ?? frame);
}

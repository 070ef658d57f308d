import equal from 'fast-deep-equal';
import type { GraphicDoc, QuickControl } from '#common/document/format/document.ts';
import type { Frame } from '#common/document/format/style.ts';
import { isWholeFrame } from '#common/document/validate/elements/stack.ts';
import { patched } from '#common/lib/patched.ts';
import { walkElements } from './walk.ts';

interface Move {
  readonly from: Frame;
  readonly to: Frame;
}

/**
 * Options of quick settings that place an element place it from where it stands now: else a tower that was moved would
 * jump back on air as soon as somebody chooses another number of rows.
 */
export function followFrames(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  if (!doc.controls?.some(({ kind }) => kind === 'choice') || doc.elements === before.elements) return doc;
  const old = new Map(walkElements(before).map(({ element }) => [element.id, element.frame]));
  const moves = new Map<string, Move>();
  for (const { element } of walkElements(doc)) {
    const from = old.get(element.id);
    if (from && !equal(from, element.frame)) moves.set(element.id, { from, to: element.frame });
  }
  if (moves.size === 0) return doc;
  const controls = doc.controls.map((control) => {
    const was = before.controls?.find(({ id }) => id === control.id);
    // Another option was chosen: that is what has moved the elements.
    const isChosen = was?.kind === 'choice' && control.kind === 'choice' && was.value !== control.value;
    return isChosen ? control : followed(control, moves);
  });
  return patched(doc, { controls });
}

function followed(control: QuickControl, moves: ReadonlyMap<string, Move>): QuickControl {
  if (control.kind !== 'choice') return control;
  const options = control.options.map((option) => ({
    ...option,
    patches: option.patches.map((patch) => {
      const move = moves.get(patch.elementId);
      const { frame } = patch.set;
      if (!move || !isWholeFrame(frame)) return patch;
      return { ...patch, set: { ...patch.set, frame: along(frame, move) } };
    }),
  }));
  return patched(control, { options });
}

function along(frame: Frame, { from, to }: Move): Frame {
  const byW = from.w > 0 ? to.w / from.w : 1;
  const byH = from.h > 0 ? to.h / from.h : 1;
  return {
    x: Math.round(to.x + (frame.x - from.x) * byW),
    y: Math.round(to.y + (frame.y - from.y) * byH),
    w: Math.round(frame.w * byW),
    h: Math.round(frame.h * byH),
  };
}

/*
 * Shows the numbers of the selection's frame and turns what is typed into a change of the
 * document. A single element gets x, y, w and h and has its frame replaced; several get x and y of
 * their common bounds and are moved by the difference. What is shown follows a running trial, but
 * a commit goes to the builder as a change of its own. Locks and stacks decide which fields can be
 * used.
 */
import { docLimits } from '#common/document/format/limits.ts';
import type { Frame } from '#common/document/format/style.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { moveSelected, setFrames } from '../doc/arrange.ts';
import { boundsOf } from '../doc/place/keptIn.ts';
import { walkElements } from '../doc/walk.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { selectedIn } from '../graphic/useSelected.ts';
import './frameFields.css';

/**
 * The order matters: place comes before size, as the first two are all that is shown for several
 * elements.
 */
const sides = [
  { side: 'x', labelKey: 'control.studio.arrange.x' },
  { side: 'y', labelKey: 'control.studio.arrange.y' },
  { side: 'w', labelKey: 'control.studio.arrange.w' },
  { side: 'h', labelKey: 'control.studio.arrange.h' },
] as const;
type Side = (typeof sides)[number]['side'];

/** Place and size of the selected element, in two columns; of several the corner of all together. */
export function FrameFields() {
  const t = useTranslate();
  const builder = useBuilder();
  // While an element is dragged its numbers go along.
  const { elements } = useGraphic((draft, { selection, tried }) => selectedIn(tried ?? draft, selection));
  const [element, ...others] = elements;
  const isListLocked = useGraphic(
    (draft, { selection }) => draft.elements.find(({ id }) => id === selection.listId)?.locked,
  );
  // That gives its layers their place.
  const isInStack = useGraphic((draft, { selection: { ids } }) =>
    walkElements(draft).some(({ element: { id }, stackId }) => stackId !== undefined && ids.includes(id)),
  );
  // Has to stand below the hooks above, since React needs them called in the same order on every
  // render, with or without a selection.
  if (!element) return null;
  const isSeveral = others.length > 0;
  const moving = elements.filter((one) => !one.locked);
  // Locked elements are left out of the common bounds, as they don't move along. If there are no
  // bounds, for instance because all are locked, the first element's frame fills the fields, which
  // are then disabled.
  const frame = (isSeveral && boundsOf(moving)) || element.frame;
  const { id } = element;
  const locked = isListLocked || moving.length === 0;
  const commit = (side: Side, value: number) => {
    // Several elements are moved by a distance and not set to a place, which keeps them apart as
    // they were. With a common x of 100, typing 120 moves them by 20.
    const by = value - frame[side];
    if (isSeveral) return builder.change(moveSelected(side === 'x' ? by : 0, side === 'y' ? by : 0));
    // Whether the sides are tied is read at the moment of the commit, so the setting as it is then
    // counts.
    const next = changedFrame(frame, side, value, canvasShows.get().keepsAspect);
    return builder.change(setFrames(new Map([[id, next]])), `frame.${side}`);
  };
  return (
    <span className="frame-fields">
      {sides.slice(0, isSeveral ? 2 : 4).map(({ side, labelKey }) => (
        <NumberField
          key={side}
          plain
          size="s"
          mark={side.toUpperCase()}
          label={t(labelKey)}
          value={frame[side]}
          decimals={1}
          leastDecimals={0}
          min={side === 'w' || side === 'h' ? 1 : -docLimits.frame}
          max={docLimits.frame}
          disabled={locked || (isInStack && (side === 'x' || side === 'y'))}
          onCommit={(value) => commit(side, value)}
        />
      ))}
    </span>
  );
}

/** With `keepsAspect` width and height change together. */
function changedFrame(frame: Frame, side: Side, value: number, keepsAspect: boolean): Frame {
  const next = { ...frame, [side]: value };
  if (!keepsAspect) return next;
  // Scales by the ratio of the frame before the change: 200 by 100 with a new width of 300 gets a
  // height of 300 * 100 / 200 = 150. The inner bound keeps a width of 0 from dividing by zero, the
  // outer one keeps the height from rounding down to 0.
  if (side === 'w') next.h = Math.max(1, Math.round((value * frame.h) / Math.max(1, frame.w)));
  if (side === 'h') next.w = Math.max(1, Math.round((value * frame.w) / Math.max(1, frame.h)));
  return next;
}

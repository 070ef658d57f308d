/*
 * Draws one statistic beside the rows of a list, with a heading above it. The list's grid gives
 * the places, and entries are matched to its rows by index, so both must be in the same order. As
 * a side panel, one box has the ground and the motion, and the parts are placed from its corner;
 * otherwise the root has no size and each part brings its own.
 */
import { type CSSProperties, use } from 'react';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import type { Assets } from '../elements/registry.ts';
import { LetterLayer } from '../look/LetterLayer.tsx';
import type { ListEntry } from './ListRow.tsx';
import type { ListGrid, ListPlace } from './listGrid.ts';
import {
  popoutAnimation,
  popoutLabelHeight,
  popoutWidth,
  type ShownPopout,
  usePopoutLook,
} from './popoutLook.ts';
import { usePopoutTexts } from './usePopoutTexts.ts';

interface Props extends ShownPopout {
  el: RepeaterElement;
  assets: Assets;
  grid: ListGrid;
  entries: readonly ListEntry[];
}

/** A statistic of every car beside the rows: on one panel, or each value on its own. */
export function ColumnPopout({ cfg, stat, heading, exiting, el, assets, grid, entries }: Props) {
  const textOf = usePopoutTexts(stat);
  const look = usePopoutLook(cfg, assets, el.rowHeight);
  const feel = useMotionFeel();
  const moves = use(MotionSwitchContext);
  const first = grid.rows[0];
  // Without rows there is nothing to stand beside. This comes after the hooks, whose order must
  // not change between renders.
  if (!first) return null;

  const isPanel = cfg.style === 'sidePanel';
  const side = cfg.side === 'left' ? 'left' : 'right';
  const width = popoutWidth(cfg);
  const labelHeight = popoutLabelHeight(el.rowHeight);
  // With a width of 80 and a column 200 wide at 300, it stands at 220 on the left or at 500 on the
  // right.
  const leftOf = ({ left }: ListPlace) => (side === 'left' ? left - width : left + grid.columnWidth);
  const tops = grid.rows.map(({ top }) => top);
  const top = Math.min(...tops) - labelHeight;
  // False where motion is switched off; spreading false adds nothing to a style.
  const motion = moves && popoutAnimation(cfg, side, exiting, feel);

  // On the panel everything stands where the panel stands; else each part moves and has a ground of its own.
  const corner = isPanel ? { left: leftOf(first), top } : { left: 0, top: 0 };
  const part: CSSProperties = isPanel ? {} : { ...look.panel, ...motion };
  // Turns a place in the list into one within the root: with the corner at a top of -20, a row at
  // 40 lands at 60.
  const at = (place: ListPlace, height: number): CSSProperties => ({
    left: place.left - corner.left,
    top: place.top - corner.top,
    width,
    height,
  });
  // The panel reaches from the label down to the end of the lowest row: tops of 0 to 80, rows 40
  // high and a label of 20 make 140.
  const root: CSSProperties = isPanel
    ? { ...look.panel, width, height: Math.max(...tops) + el.rowHeight - top, ...motion }
    : { width: 0, height: 0 };
  return (
    <div
      data-testid="repeater-popout"
      data-popout-style={isPanel ? 'sidePanel' : 'column'}
      style={{ position: 'absolute', ...corner, ...root }}
    >
      <div
        data-popout-part="label"
        style={{ ...part, ...look.label, ...at({ left: leftOf(first), top }, labelHeight) }}
      >
        {heading}
        <LetterLayer paint={look.letters.label}>{heading}</LetterLayer>
      </div>
      {entries.map(({ car }, index) => {
        const row = grid.rows[index];
        // Panel values keep to the side of the first row, others to that of their own row, which
        // matters when the grid has several columns.
        const place = row && at({ left: isPanel ? leftOf(first) : leftOf(row), top: row.top }, el.rowHeight);
        const text = (
          <LapFigure isDeleted={car !== null && isDeletedLap(stat, car)}>
            {(car && textOf(car)) || '—'}
          </LapFigure>
        );
        return (
          // By place: a value that the page puts elsewhere would come in again.
          <div key={index} data-popout-part="value" style={{ ...part, ...look.value, ...place }}>
            {text}
            <LetterLayer paint={look.letters.value}>{text}</LetterLayer>
          </div>
        );
      })}
    </div>
  );
}

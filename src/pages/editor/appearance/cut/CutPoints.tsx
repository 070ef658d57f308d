/*
 * Lists the corners of a polygon cut, with number fields for their coordinates and buttons to add
 * or remove one. The points come from `style.clipPath`, and each edit builds a new array and hands
 * it to `patch` as a whole. Whether the list is open is kept in the `canvasShows` store and not in
 * the component, so other code that reads the store follows the same switch. The limits on the
 * number of points are enforced by disabling the buttons.
 */
import { styleLimits } from '#common/document/format/limits.ts';
import type { Point } from '#common/document/format/style.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useStore } from '../../state/store.ts';
import type { StyleEdit } from '../../style/styleEdit.ts';
import '../appearanceTexts.ts';
import '../appearance.css';

const pointKeys = {
  x: 'control.builder.style.pointXn',
  y: 'control.builder.style.pointYn',
} as const;
/**
 * The smallest and largest number of corners. At `fewest` the remove buttons are disabled, at
 * `most` the add buttons.
 */
const [fewest, most] = styleLimits.clipPoints;

/** The corners of a cut, to be dragged on the canvas or typed here. */
export function CutPoints({ edit: { style, patch } }: { edit: StyleEdit }) {
  const t = useTranslate();
  const isOpen = useStore(canvasShows, ({ clipPoints }) => clipPoints);
  const points = style.clipPath?.points;
  // A style without a cut, or with one that has no points, has nothing to list. The hooks stand
  // above this return because React needs them called in the same order on each render.
  if (!points) return null;
  // Typing passes a mark made of corner and side, such as `point0x`, so repeated changes of one
  // coordinate belong together. Adding and removing pass none.
  const set = (next: readonly Point[], mark?: string) => patch({ clipPath: { points: next } }, mark);
  return (
    <>
      <Line label={t('control.builder.style.editPoints')} size="s">
        <Toggle on={isOpen} onChange={(on) => showOnCanvas({ clipPoints: on })} />
      </Line>
      {isOpen && (
        <>
          <p className="sty-note">{t('control.builder.style.pointsHelp', { max: most })}</p>
          {points.map((point, index) => {
            // Serves as the number shown and also as the index just after this corner. With four
            // corners the last has n = 4: its new neighbour is inserted at the end, and `4 % 4`
            // gives corner 0, so the midpoint lies on the closing edge.
            const n = index + 1;
            return (
              <div key={index} className="ap-point">
                <span>{n}</span>
                {(['x', 'y'] as const).map((side) => (
                  <NumberField
                    key={side}
                    plain
                    size="s"
                    mark={side.toUpperCase()}
                    label={t(pointKeys[side], { n })}
                    value={point[side]}
                    min={0}
                    max={100}
                    step={0.5}
                    decimals={1}
                    leastDecimals={0}
                    onCommit={(value) =>
                      set(points.with(index, { ...point, [side]: value }), `point${index}${side}`)
                    }
                  />
                ))}
                <Button
                  kind="quiet"
                  size="s"
                  icon="plus"
                  label={t('control.builder.style.addPointAfter', { n })}
                  disabled={points.length >= most}
                  onClick={() =>
                    set(points.toSpliced(n, 0, between(point, points[n % points.length] ?? point)))
                  }
                />
                <Button
                  kind="quiet"
                  size="s"
                  icon="x"
                  label={t('control.builder.style.removePointN', { n })}
                  disabled={points.length <= fewest}
                  onClick={() => set(points.toSpliced(index, 1))}
                />
              </div>
            );
          })}
          {points.length >= most && (
            <p className="sty-note">{t('control.builder.style.pointCap', { max: most })}</p>
          )}
        </>
      )}
    </>
  );
}

/**
 * The midpoint of an edge, so adding a corner leaves the outline as it was until the corner is
 * moved. For (0, 0) and (100, 50) it is (50, 25).
 */
function between(a: Point, b: Point): Point {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 };
}

/*
 * Offers the shapes an element can be cut into and, for a known shape, how strongly. The style
 * stores only points, so the shape and its amount are worked out from them on each render, and a
 * new choice is turned back into points.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { clipPoints, clipShapes, findClipShape } from './clipShapes.ts';
import type { StyleEdit } from './styleEdit.ts';
import './styleTexts.ts';

/** The outline into which an element is cut. */
export function ClipShapeControl({ edit: { style, patch } }: { edit: StyleEdit }) {
  const t = useTranslate();
  const points = style.clipPath?.points;
  // Undefined without points, and also when the points fit none of the known shapes.
  const found = points && findClipShape(points);
  // Points that fit no shape show as 'custom'.
  const now = found?.shape.id ?? (points ? 'custom' : 'none');
  const choose = (id: string) => {
    const shape = clipShapes.find((one) => one.id === id);
    // A new shape starts at its own usual amount; the former amount isn't carried over. Choosing
    // 'custom' matches neither branch and leaves the points alone.
    if (shape) patch({ clipPath: { points: clipPoints(shape, shape.usual) } });
    else if (id === 'none') patch({ clipPath: undefined });
  };
  // 'custom' is offered only while it is the present state, so the list has an entry for its value
  // but nobody can switch to it.
  const ids = ['none', ...clipShapes.map(({ id }) => id), ...(now === 'custom' ? ['custom'] : [])];
  return (
    <>
      <Line label={t('control.builder.style.clipShape')} size="s">
        <Select
          value={now}
          options={ids.map((id) => ({ value: id, label: t(`control.builder.style.clip.${id}`) }))}
          onChange={choose}
        />
      </Line>
      {found && (
        <Line label={t('control.builder.style.clipAmount')} size="s">
          <NumberField
            plain
            value={found.amount}
            min={found.shape.min}
            max={found.shape.max}
            step={0.5}
            decimals={1}
            leastDecimals={0}
            unit="%"
            onCommit={(amount) =>
              patch({ clipPath: { points: clipPoints(found.shape, amount) } }, 'clipPath')
            }
          />
        </Line>
      )}
    </>
  );
}

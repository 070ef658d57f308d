import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { boundsOf } from './fit.ts';
import { startScale } from './gestures/scale.ts';

/** So far outside of the elements, in pixels of the screen: at their own corners may be the grips of one of them. */
export const SELECTION_BOX_PX = 12;
const corners = ['nw', 'ne', 'se', 'sw'] as const;

/** Around several elements of the graphic: its corners scale all of them, with their letters. */
export function SelectionBox() {
  const t = useTranslate();
  const { scale, toStage } = useCanvasView();
  const builder = useBuilder();
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const { ids, listId } = useGraphic((_, { selection }) => selection);
  const chosen = doc.elements.filter(({ id, off, locked }) => ids.includes(id) && !off && !locked);
  const bounds = boundsOf(chosen);
  if (!bounds || chosen.length < 2 || listId !== undefined) return null;
  const place = {
    left: bounds.x * scale - SELECTION_BOX_PX,
    top: bounds.y * scale - SELECTION_BOX_PX,
    width: bounds.w * scale + 2 * SELECTION_BOX_PX,
    height: bounds.h * scale + 2 * SELECTION_BOX_PX,
  };
  return (
    <div className="cv-selection" style={place} aria-hidden>
      {corners.map((grip) => (
        <i
          key={grip}
          className="cv-grip"
          data-grip={grip}
          title={t('control.builder.scale.all')}
          onPointerDown={(event) => startScale(event, grip, { builder, scale, toStage })}
        />
      ))}
    </div>
  );
}

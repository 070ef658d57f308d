import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { boundsOf } from './fit.ts';
import { groundOf } from './gestures/hand.ts';
import { startScale } from './gestures/scale.ts';

/** So far outside of the elements, in pixels of the screen: their own lines stay in sight. */
export const SELECTION_BOX_PX = 5;
const corners = ['nw', 'ne', 'se', 'sw'] as const;

/** Around several elements that are selected: its corners scale all of them, with their letters. */
export function SelectionBox() {
  const t = useTranslate();
  const { scale, toStage } = useCanvasView();
  const builder = useBuilder();
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const { ids, listId } = useGraphic((_, { selection }) => selection);
  const { elements, origin } = groundOf(doc, listId);
  const bounds = boundsOf(elements.filter(({ id, locked }) => ids.includes(id) && !locked));
  if (!bounds || ids.length < 2) return null;
  const place = {
    left: (origin.x + bounds.x) * scale - SELECTION_BOX_PX,
    top: (origin.y + bounds.y) * scale - SELECTION_BOX_PX,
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

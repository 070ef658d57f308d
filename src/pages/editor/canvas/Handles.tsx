import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { GRIPS, type Grip } from '../../core/edit/editGeometry.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { elementsIn } from '../doc/elements.ts';
import { pivotShare } from '../doc/place/turned.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { covers } from './fit.ts';

/** On shorter sides there is no room for a grip between those of the corners. In pixels of the screen. */
const SIDE_GRIP_FROM = 36;
/** So far outside of a flat element, like a line of text, the grips for its width stand. */
const OUTER_GRIP_PX = 16;

/** So far outside of the element its handles for slanting stand, and beyond an outer grip. */
const SLANT_PX = 16;
const FAR_SLANT_PX = 32;

interface Props {
  element: GraphicElement;
  /** It can be turned and slanted. */
  turns: boolean;
}

/** What changes the size and the angles of an element. All of it is there in the panels, too: by keyboard and in numbers. */
export function Handles({ element: { frame, style = {} }, turns }: Props) {
  const t = useTranslate();
  const { scale, startDrag } = useCanvasView();
  const pivot = pivotShare(style);
  const [isAbove, isLeft] = [pivot.y === 1, pivot.x === 1];
  const isFree = useFreeGround(frame);
  const { x, y, w, h } = frame;
  const far = SLANT_PX / scale;
  const isFlat = h * scale < SIDE_GRIP_FROM;
  const farBeside = (isFlat ? FAR_SLANT_PX : SLANT_PX) / scale;
  const outer = OUTER_GRIP_PX / scale;
  const isShown = (grip: Grip) => {
    if (grip.length === 2) return true;
    if (grip === 'n' || grip === 's') return w * scale >= SIDE_GRIP_FROM;
    return !isFlat || isFree(grip === 'w' ? x - outer : x + w + outer, y + h / 2);
  };
  return (
    <div aria-hidden>
      {turns && (
        <>
          <i
            className="cv-turn"
            title={t('control.builder.rotateHandle')}
            onPointerDown={(event) => startDrag(event, 'rotate')}
          />
          {isFree(x + w / 2, isAbove ? y - far : y + h + far) && (
            <i
              className="cv-slant-x"
              data-above={isAbove || undefined}
              title={t('control.builder.skewHandleX')}
              onPointerDown={(event) => startDrag(event, 'skewX')}
            />
          )}
          {isFree(isLeft ? x - farBeside : x + w + farBeside, y + h / 2) && (
            <i
              className="cv-slant-y"
              data-left={isLeft || undefined}
              data-far={isFlat || undefined}
              title={t('control.builder.skewHandleY')}
              onPointerDown={(event) => startDrag(event, 'skewY')}
            />
          )}
        </>
      )}
      {GRIPS.filter(isShown).map((grip) => (
        <i
          key={grip}
          className="cv-grip"
          data-grip={grip}
          data-outer={(isFlat && (grip === 'w' || grip === 'e')) || undefined}
          style={{ cursor: cursorOf(grip, style.rotate) }}
          onPointerDown={(event) => startDrag(event, grip)}
        />
      ))}
    </div>
  );
}

/** Whether no neighbour is there that somebody would press; what lies behind the whole element is none. */
function useFreeGround(frame: Frame) {
  const elements = useGraphic((draft, { selection }) => elementsIn(draft, selection.listId));
  return (x: number, y: number) =>
    !elements.some(
      ({ off, frame: other }) => !off && covers(other, { x, y, w: 0, h: 0 }) && !covers(other, frame),
    );
}

const cursors = ['nwse-resize', 'ns-resize', 'nesw-resize', 'ew-resize'] as const;

/** Along the way that the edge goes, also on an element that is turned. */
function cursorOf(grip: Grip, rotate = 0): string | undefined {
  return cursors[(GRIPS.indexOf(grip) + Math.round(rotate / 45) + 8) % 4];
}

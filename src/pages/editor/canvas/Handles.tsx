import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { GRIPS, type Grip } from '../../core/edit/editGeometry.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { isText } from '../doc/place/textRoles.ts';
import { pivotShare } from '../doc/place/turned.ts';
import { useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { covers } from './fit.ts';

/** Shorter sides have no grip on them: there the element itself must be caught. In pixels of the screen. */
const SIDE_GRIP_FROM = 36;
/** But for a line of text, whose width is set more often than its height: as high as three grips without a gap. */
const LINE_GRIP_FROM = 18;

/** So far outside of the element its handles for slanting stand; further behind a grip that stands outside, too. */
const SLANT_PX = 16;
const SLANT_BEYOND_PX = 30;

interface Props {
  element: GraphicElement;
  /** It can be turned and slanted. */
  turns: boolean;
}

/** What changes the size and the angles of an element. All of it is there in the panels, too: by keyboard and in numbers. */
export function Handles({ element, turns }: Props) {
  const { frame, style = {} } = element;
  const t = useTranslate();
  const { scale, startDrag } = useCanvasView();
  const pivot = pivotShare(style);
  const [isAbove, isLeft] = [pivot.y === 1, pivot.x === 1];
  const isFree = useFreeGround(frame);
  const { x, y, w, h } = frame;
  const isWide = w * scale >= SIDE_GRIP_FROM;
  const isFlat = h * scale < SIDE_GRIP_FROM;
  const isLine = isWide && h * scale >= LINE_GRIP_FROM;
  // Short words are made wider, and upright lines longer, by grips that stand outside.
  const outside = { sides: isFlat && !isLine, ends: !isWide && !isFlat };
  const isOutside = (grip: Grip) =>
    grip.length === 1 && (grip === 'n' || grip === 's' ? outside.ends : outside.sides);
  // Above and below a line of text they would lie on its words; the corners do the same.
  const hasEnds = isWide ? !(isFlat && isText(element)) : !isFlat;
  const isShown = (grip: Grip) => (grip !== 'n' && grip !== 's') || hasEnds;
  const farX = (outside.sides ? SLANT_BEYOND_PX : SLANT_PX) / scale;
  const farY = (outside.ends ? SLANT_BEYOND_PX : SLANT_PX) / scale;
  return (
    <div aria-hidden>
      {turns && (
        <>
          <i
            className="cv-turn"
            title={t('control.builder.rotateHandle')}
            onPointerDown={(event) => startDrag(event, 'rotate')}
          />
          {isFree(x + w / 2, isAbove ? y - farY : y + h + farY) && (
            <i
              className="cv-slant-x"
              data-above={isAbove || undefined}
              data-beyond={outside.ends || undefined}
              title={t('control.builder.skewHandleX')}
              onPointerDown={(event) => startDrag(event, 'skewX')}
            />
          )}
          {isFree(isLeft ? x - farX : x + w + farX, y + h / 2) && (
            <i
              className="cv-slant-y"
              data-left={isLeft || undefined}
              data-beyond={outside.sides || undefined}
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
          data-flat={isFlat || undefined}
          data-outside={isOutside(grip) || undefined}
          style={{ cursor: cursorOf(grip, style.rotate) }}
          onPointerDown={(event) => startDrag(event, grip)}
        />
      ))}
    </div>
  );
}

/** Whether no neighbour is there that somebody would press; what lies behind the whole element is none. */
function useFreeGround(frame: Frame) {
  const elements = useGraphic((draft) => draft.elements);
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

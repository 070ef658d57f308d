/*
 * Lays out the viewport in which the open graphic is edited and turns browser events into work on
 * it. Pointer positions pass through `hand.toStage`, which gives pixels of the graphic, on their
 * way to the drop handling and to `canvasPlace`. The same hand, with `startDrag` bound to it,
 * reaches the children and `Chrome` through `CanvasViewContext`. What the key handling has to say
 * goes through `say` into the status line at the end.
 */
import {
  type CSSProperties,
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  useMemo,
  useState,
} from 'react';
import type { Point } from '#common/document/format/style.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { pictureAround } from '../doc/place/screenPlace.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasPlace } from '../graphic/canvasPlace.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { canvasTools } from '../graphic/canvasTools.ts';
import { type CanvasView, CanvasViewContext } from '../graphic/canvasView.ts';
import { usePan } from '../graphic/usePan.ts';
import { useStore } from '../state/store.ts';
import { Backdrop } from './Backdrop.tsx';
import { BlankHint } from './BlankHint.tsx';
import { Chrome } from './Chrome.tsx';
import type { Hand } from './gestures/hand.ts';
import { startMarquee } from './gestures/marquee.ts';
import { startDrag } from './gestures/startDrag.ts';
import { Picture } from './Picture.tsx';
import texts from './texts.en.json' with { type: 'json' };
import { useCanvasDrop } from './useCanvasDrop.ts';
import { useCanvasKeys } from './useCanvasKeys.ts';
import { useStagePlace } from './useStagePlace.ts';
import './canvas.css';

addTexts(texts);

/**
 * The open graphic, drawn as on air. What lies over it stands in pixels of the graphic; `--px` is there one pixel of the
 * screen.
 */
export function GraphicCanvas({ children }: { children: ReactNode }) {
  const t = useTranslate();
  const builder = useBuilder();
  const { w, h } = useGraphic((draft) => draft.box);
  const picture = useGraphic(pictureAround);
  const zoom = useStore(canvasTools, (tools) => tools.zoom);
  // State and not a ref: once the element is there a render follows, and the hooks below and
  // `toStage` get it in place of null.
  const [viewport, setViewport] = useState<HTMLElement | null>(null);
  const [said, say] = useState('');
  /** The browser would go on showing the ring that came with a key. */
  const [isByMouse, setByMouse] = useState(false);
  const place = useStagePlace(viewport);
  const pan = usePan(viewport);
  const onKey = useCanvasKeys(say);

  // Before the place is known these values keep the divisions by `scale` valid, while the room
  // stays hidden. The margin counts on both sides: with `left` 40, `w` 1000 and `scale` 0.5 the
  // room is 580 wide.
  const { scale = 1, left = 0, top = 0 } = place ?? {};
  // Kept as long as its inputs are the same, so that a pointer press or a new status text doesn't
  // hand a new context value to everything that uses the view.
  const hand = useMemo<Hand>(
    () => ({
      builder,
      scale,
      toStage({ x, y }) {
        // Read at each call, as scrolling and a shifted layout change it without a render.
        const corner = viewport?.getBoundingClientRect() ?? { x: 0, y: 0 };
        const { scrollLeft = 0, scrollTop = 0 } = viewport ?? {};
        // With the viewport at 100, scrolled by 50, `left` 40 and `scale` 0.5, a client x of 310
        // gives (50 + 310 - 100 - 40) / 0.5 = 440 in the graphic.
        return { x: (scrollLeft + x - corner.x - left) / scale, y: (scrollTop + y - corner.y - top) / scale };
      },
    }),
    [builder, viewport, scale, left, top],
  );
  const view = useMemo<CanvasView>(
    () => ({ ...hand, startDrag: (...drag) => startDrag(hand, ...drag) }),
    [hand],
  );

  const drop = useCanvasDrop(hand.toStage);

  const onPress = (event: PointerEvent<Element>) => {
    // Read at the press: letting go of Shift later doesn't change whether the old selection is
    // kept.
    const adds = event.shiftKey;
    startMarquee(event, hand, { onPress: () => adds || builder.select([]) });
  };
  const onMenu = (event: MouseEvent) => {
    event.preventDefault();
    // Stays in client pixels, unlike the places that go through `toStage`; a null element means
    // that the ground was pressed.
    tellCanvasPress({ kind: 'menu', element: null, client: { x: event.clientX, y: event.clientY } });
  };
  const notePointer = (pointer: Point | null) => canvasPlace.set({ ...canvasPlace.get(), pointer });

  // Width and height stay in pixels of the graphic, as the whole stage is scaled. At scale 0.5
  // `--px` is 2px, which is drawn as one pixel of the screen.
  const stage = {
    left,
    top,
    width: w,
    height: h,
    scale: String(scale),
    '--scale': scale,
    '--px': `${1 / scale}px`,
  };
  return (
    <div
      ref={setViewport}
      className="cv-viewport"
      role="application"
      aria-label={t('control.builder.canvas.label')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: arrow keys move what is selected in it.
      tabIndex={0}
      data-zoom={zoom === 'fit' ? 'fit' : undefined}
      data-drop={drop.isOver || undefined}
      {...drop.handlers}
      data-pans={pan.state === 'off' ? undefined : pan.state}
      onPointerDownCapture={(event) => {
        // A drag keeps the browser from giving the focus.
        if (!isField(event.target)) viewport?.focus({ preventScroll: true });
        // Has to follow the focus call: React's blur event bubbles, so taking the focus from a
        // field inside runs `onBlur` first, which sets this to false.
        setByMouse(true);
        pan.onPointerDownCapture(event);
      }}
      onPointerDown={onPress}
      onPointerMove={({ clientX: x, clientY: y }) => notePointer(hand.toStage({ x, y }))}
      // On its way to a panel it has left at the edge, where nobody wants anything.
      onPointerLeave={() => notePointer(null)}
      onContextMenu={onMenu}
      data-mouse={isByMouse || undefined}
      onKeyDown={(event) => {
        setByMouse(false);
        pan.onKeyDown(event);
        onKey(event);
      }}
      onKeyUp={pan.onKeyUp}
      onBlur={() => {
        setByMouse(false);
        // With the focus gone, the key that is held may never send its keyup here.
        pan.release();
      }}
    >
      <BlankHint />
      <div
        className="cv-room"
        style={{
          width: 2 * left + w * scale,
          height: 2 * top + h * scale,
          visibility: place ? undefined : 'hidden',
        }}
      >
        <div className="cv-stage" style={stage as CSSProperties}>
          <div
            className="cv-behind"
            style={{ left: picture.x, top: picture.y, width: picture.w, height: picture.h }}
          >
            <Backdrop />
            <div className="cv-own" style={{ left: -picture.x, top: -picture.y, width: w, height: h }}>
              <Picture />
            </div>
          </div>
          <CanvasViewContext value={view}>
            {children}
            <Chrome />
          </CanvasViewContext>
        </div>
      </div>
      <p className="ui-unseen" role="status">
        {said}
      </p>
    </div>
  );
}

/**
 * `closest` begins with the target itself and goes upwards, so a press on something within
 * editable text counts as well, and the field keeps the focus.
 */
const isField = (target: EventTarget) =>
  (target as Element).closest('input, textarea, select, [contenteditable]') !== null;

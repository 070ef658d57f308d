// The operator's hands on an overlay in the program monitor: take hold of it, move it, stretch it.

import { type PointerEvent, use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { defaultCanvas as STAGE } from '#common/document/format/canvas.ts';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { Rect } from '#common/lib/rects.ts';
import { EMPTY_ATTRIBUTE, hasContent } from '../frame/overlayContent.ts';
import { useSceneStore } from '../scene/sceneStore.ts';
import { useSceneControls } from '../scene/useSceneConfig.ts';
import { useSceneValue } from '../scene/useSceneValue.ts';
import { overlayDisplayName } from '../texts/overlayName.ts';
import { addTexts } from '../texts/translate.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { drag } from '../ui/drag.ts';
import { type DragStart, GRIPS, type Grip, moveBy, nudge, resizeByGrip } from './editGeometry.ts';
import { SetActiveKeyContext } from './LayoutEditProvider.tsx';
import { measureOverlay, observeOverlay } from './measureOverlayBox.ts';
import texts from './texts.en.json' with { type: 'json' };
import { useLayoutEdit } from './useLayoutEdit.ts';
import './LayoutEditor.css';

// Runs when the module loads, so the texts are registered before an editor first renders.
addTexts(texts);

interface Props {
  overlayKey: string;
  box: LayoutBox;
  /** What the overlay is drawn in. */
  root: HTMLElement;
  /**
   * Locks the overlay too, but the operator can open this lock, unlike that of a pinned one.
   */
  fullStage: boolean;
  /** Must fill the stage: nothing may move it. */
  pinned: boolean;
}

/**
 * The plane is rendered even when nothing is edited; only its content depends on the editing state
 * and the layout lock. Positions inside it are in stage pixels, because it lies within the scaled
 * stage.
 */
export function LayoutEditor({ overlayKey, box, root, fullStage, pinned }: Props) {
  const { editing, activeKey } = useLayoutEdit();
  const isLocked = useSceneValue((config) => config.layoutLocked);
  const plane = useRef<HTMLDivElement>(null);
  // Above all overlays, or a large one that lies over the others would keep the operator from them.
  const stage = root.closest('.overlay-stage-canvas') ?? document.body;
  return createPortal(
    <div
      ref={plane}
      className="layout-editor"
      data-behind={fullStage ? '' : undefined}
      // It lies over the graphic, and is no part of it.
      {...{ [EMPTY_ATTRIBUTE]: '' }}
    >
      {editing && !isLocked && (
        <EditedOverlay
          overlayKey={overlayKey}
          box={box}
          root={root}
          plane={plane}
          isActive={activeKey === overlayKey}
          locked={pinned ? 'pinned' : fullStage ? 'fullStage' : null}
        />
      )}
    </div>,
    stage,
  );
}

interface EditedProps {
  overlayKey: string;
  box: LayoutBox;
  root: HTMLElement;
  plane: { readonly current: HTMLElement | null };
  isActive: boolean;
  /**
   * Pinned wins where both apply; null means free to move.
   */
  locked: 'pinned' | 'fullStage' | null;
}

/**
 * Takes one of three forms: a button to pick the overlay, a lock over the picked one, or the frame
 * that moves it.
 */
function EditedOverlay({ overlayKey, box, root, plane, isActive, locked }: EditedProps) {
  const t = useTranslate();
  const setActiveKey = use(SetActiveKeyContext);
  // Kept here and not in the frame, so an opened lock stays open when another overlay is picked.
  // It is forgotten once editing ends, as this component then unmounts.
  const [unlocked, setUnlocked] = useState(false);
  // Stage pixels. Null leaves nothing to take hold of; an overlay without content still gives a
  // point.
  const rect = useMeasured(root, plane, box);
  if (!rect) return null;
  const frame = { left: rect.x, top: rect.y, width: rect.w, height: rect.h };

  // Picking doesn't change anything here directly: the key is posted to the monitor, and isActive
  // follows when the new state comes back from there.
  if (!isActive) {
    const label = t('control.preview.edit.select', {
      name: overlayDisplayName(overlayKey, undefined, t) ?? overlayKey,
    });
    return (
      <button
        type="button"
        className="layout-editor-pick"
        data-point={rect.w === 0 || undefined}
        style={frame}
        title={label}
        aria-label={label}
        onPointerDown={() => setActiveKey(overlayKey)}
      />
    );
  }
  if (locked && !unlocked) {
    const isPinned = locked === 'pinned';
    return (
      <div className="layout-editor-frame" style={frame}>
        <button
          type="button"
          className="layout-editor-lock"
          disabled={isPinned}
          onClick={() => setUnlocked(true)}
        >
          🔒 {t(isPinned ? 'control.preview.edit.pinned' : 'control.preview.edit.clickToEdit')}
        </button>
      </div>
    );
  }
  // The button that locks again sits inside the draggable frame, so it stops the pointer event;
  // otherwise pressing it would also start a drag.
  return (
    <MovableFrame overlayKey={overlayKey} box={box} rect={rect} plane={plane}>
      {locked && (
        <button
          type="button"
          className="layout-editor-lock"
          title={t('control.preview.edit.relock')}
          aria-label={t('control.preview.edit.relock')}
          onPointerDown={(event) => event.stopPropagation()}
          onClick={() => setUnlocked(false)}
        >
          🔓
        </button>
      )}
    </MovableFrame>
  );
}

/**
 * Directions in stage coordinates, where y grows downwards. Other keys give undefined, which the
 * key handler relies on.
 */
const arrowSteps: Readonly<Record<string, readonly [number, number] | undefined>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

interface MovableProps {
  overlayKey: string;
  box: LayoutBox;
  rect: Rect;
  plane: EditedProps['plane'];
  children: React.ReactNode;
}

/**
 * Moves by arrow key or pointer and resizes by the grips. Each change is written to the scene's
 * layout at once, and the frame follows when the new box and rect come back as props.
 */
function MovableFrame({ overlayKey, box, rect, plane, children }: MovableProps) {
  const { aspectLocked } = useLayoutEdit();
  const { setLayout, setLayoutBox } = useSceneControls().setters;
  const store = useSceneStore();
  const setActiveKey = use(SetActiveKeyContext);
  const [guides, setGuides] = useState({ x: false, y: false });

  // An effect event reads the rect and box of the latest render, so the listener is added once and
  // still doesn't work from old positions.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const step = arrowSteps[event.key];
    if (event.key === 'Escape') setActiveKey(null);
    // Combinations with Ctrl, Alt or Meta are left to the browser. Shift isn't among them, as it
    // sets the step below.
    if (!step || event.ctrlKey || event.altKey || event.metaKey) return;
    event.preventDefault();
    const px = event.shiftKey ? 10 : 1;
    // With Shift, ArrowLeft moves by 1 × 10 stage pixels to the left: dx is -10, dy is 0.
    setLayout(overlayKey, nudge({ rect, box }, step[0] * px, step[1] * px));
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKey(event);
    addEventListener('keydown', listener);
    return () => removeEventListener('keydown', listener);
  }, []);

  // Starts a drag for the frame or a grip; the change passed in decides what the distance does.
  function hold(
    event: PointerEvent<HTMLElement>,
    change: (start: DragStart, dx: number, dy: number) => void,
  ) {
    // The arrow keys go on from here.
    window.focus();
    // Fixed for the whole drag. Renders in between bring new rects and boxes, but every step is
    // worked out from the place where the drag began, so rounding or snapping can't add up.
    const start = { rect, box };
    // What the scene holds for this overlay before the first step, null if it has no entry. It may
    // differ from box, so a cancelled drag restores this and not the box.
    const stored = store.read().layout[overlayKey] ?? null;
    const end = () => setGuides({ x: false, y: false });
    // Turns the pointer's screen pixels into stage pixels, measured at the start of the drag.
    drag(event, {
      scale: pixelsPerStagePixel(plane.current),
      move: (dx, dy) => change(start, dx, dy),
      end,
      cancel() {
        end();
        setLayoutBox(overlayKey, stored);
      },
    });
  }

  // The guides come from the same calculation as the box, so a line shows just when that axis is
  // reported as aligned.
  function move(start: DragStart, dx: number, dy: number) {
    const moved = moveBy(start, dx, dy);
    setGuides(moved.guides);
    setLayout(overlayKey, moved.box);
  }

  // Takes the grip first and returns the change that hold expects. When no box results, the layout
  // keeps its last one.
  const resize = (grip: Grip) => (start: DragStart, dx: number, dy: number) => {
    const resized = resizeByGrip(grip, start, dx, dy, aspectLocked);
    if (resized) setLayout(overlayKey, resized);
  };

  return (
    <>
      {guides.x && <div className="layout-editor-guide" style={{ left: STAGE.w / 2, height: STAGE.h }} />}
      {guides.y && <div className="layout-editor-guide" style={{ top: STAGE.h / 2, width: STAGE.w }} />}
      <div
        className="layout-editor-frame layout-editor-movable"
        style={{ left: rect.x, top: rect.y, width: rect.w, height: rect.h }}
        onPointerDown={(event) => hold(event, move)}
      >
        <span className="layout-editor-label">
          ✥ {overlayKey} {Math.round(rect.x)}, {Math.round(rect.y)}
        </span>
        {children}
        {/* A point has a place, but no size to stretch. */}
        {rect.w > 0 &&
          rect.h > 0 &&
          GRIPS.map((grip) => (
            <span
              key={grip}
              className="layout-editor-grip"
              data-grip={grip}
              onPointerDown={(event) => hold(event, resize(grip))}
            />
          ))}
      </div>
    </>
  );
}

/**
 * An overlay that shows nothing is a point, so that it can still be taken hold of; null for one that another has taken
 * the picture from.
 */
function useMeasured(root: HTMLElement, plane: EditedProps['plane'], box: LayoutBox): Rect | null {
  // A coordinate of 0 counts as unset here: a box at 0, 300 gives a point at 24, 300.
  const point = { x: box.x || 24, y: box.y || 24, w: 0, h: 0 };
  // "nothing" stands for an overlay without content and becomes the point; null means that it has
  // content but can't be measured. Starting with "nothing" gives the first render a place before
  // the effect has measured.
  const [rect, setRect] = useState<Rect | 'nothing' | null>('nothing');
  useEffect(() => {
    const measure = () => {
      // Asked before measuring, so a hidden or empty overlay ends as a point and not as null.
      if (box.hidden || !hasContent(root)) return setRect('nothing');
      const drawn = measureOverlay(root);
      const stage = plane.current?.getBoundingClientRect();
      const scale = pixelsPerStagePixel(plane.current);
      // From screen pixels to stage pixels: with the stage at x 100 and a scale of 0.5, something
      // drawn at x 400 and 200 wide lies at (400 - 100) / 0.5 = 600 and is 400 wide.
      setRect(
        drawn && stage
          ? {
              x: (drawn.x - stage.x) / scale,
              y: (drawn.y - stage.y) / scale,
              w: drawn.w / scale,
              h: drawn.h / scale,
            }
          : null,
      );
    };
    // Measures at once, then again whenever the observer calls. A new box runs the effect anew, so
    // the frame follows each step of a drag.
    measure();
    return observeOverlay(root, measure);
  }, [root, plane, box]);
  return rect === 'nothing' ? point : rect;
}

/** The stage is scaled to the monitor. */
function pixelsPerStagePixel(plane: HTMLElement | null): number {
  // A plane half as wide as the stage gives 0.5. Without a plane, or with one of no width, the 0
  // becomes 1, so callers can divide by the result.
  return (plane?.getBoundingClientRect().width ?? 0) / STAGE.w || 1;
}

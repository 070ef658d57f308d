/*
 * Shows one overlay large in a viewport that is scrolled, zoomed and panned, with a line of
 * controls below. The graphic is drawn at full page size on an inert plane; followDrawn reports
 * where it stands, and that rect, or the whole page for a full-stage overlay, goes into
 * usePagePlace, which gives back the scale and offsets. PartPicker lies over the picture and
 * shares frame, picked and onPick with TileLine. While panning isn't off, clicks are stopped in
 * the capture phase and don't reach the picker.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { findOverlay, isFullStage } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { Rect } from '#common/lib/rects.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { followDrawn } from '../../../overlays/followDrawn.ts';
import { forgetScale } from '../../graphic/canvasTools.ts';
import { usePan } from '../../graphic/usePan.ts';
import { LookPicture } from './LookPicture.tsx';
import { LookStage } from './LookStage.tsx';
import { PartPicker } from './PartPicker.tsx';
import { page } from './pagePlace.ts';
import { type TileHost, TileLine, usePartsToPick, whyNoParts } from './TileLine.tsx';
import { useLinkedGraphics } from './useLinkedGraphics.ts';
import { usePagePlace } from './usePagePlace.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import '../previewTexts.ts';
import '../preview.css';

interface Props extends Omit<TileHost, 'onFocus'> {
  overlayKey: OverlayKey;
  /** What lies behind the graphic. */
  backdrop?: ReactNode;
  /** Hears what the overlay is drawn in, once it shows something; null: it is gone. */
  onPicture?: (root: Element | null) => void;
}

/** One overlay of a look, large: it is zoomed, moved, and its parts are picked on it. */
export function LookPage(props: Props) {
  // The key makes a new Page for each overlay, so drawn, isEmpty, cycled and the effect that runs
  // once per mount start afresh, while LookStage around it stays mounted.
  return (
    <LookStage look={props.look} className="pv-page">
      <Page key={props.overlayKey} {...props} />
    </LookStage>
  );
}

const wholePage: Rect = { x: 0, y: 0, ...page };
/** So long a graphic may take until it shows something. */
const EMPTY_MS = 1200;

function Page({ overlayKey, backdrop, onPicture, ...host }: Props) {
  const { look, onPick, picked = null } = host;
  const t = useTranslate();
  const name = overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;
  const graphic = useLinkedGraphics(look)[overlayKey];
  const isLinked = graphic !== undefined;
  const parts = usePartsToPick(overlayKey, look, isLinked);
  const surface = onPick ? parts : null;
  const [hovered, setHovered] = useState<SurfaceSlot | null>(null);
  /** Picked by a press, with others behind it. */
  const [cycled, setCycled] = useState<string | null>(null);

  const plane = useRef<HTMLDivElement>(null);
  // PartPicker and TileLine search it for .picture-canvas to find what the overlay is drawn in, so
  // the plane must stay inside it and keep that class.
  const frame = useRef<HTMLDivElement>(null);
  const [drawn, setDrawn] = useState<Rect | null>(null);
  const [isEmpty, setEmpty] = useState(false);
  // State and not a ref: the element is null in the first render, and setting it renders again, so
  // that usePagePlace and usePan get it.
  const [viewport, setViewport] = useState<HTMLElement | null>(null);
  const entry = findOverlay(overlayKey);
  // What fills the picture isn't followed while it flies in and out.
  const place = usePagePlace(viewport, entry && isFullStage(entry) ? wholePage : drawn);
  const pan = usePan(viewport, true);
  // The timer only sets a flag. A graphic that shows up after the 1200 ms still sets drawn, and
  // the empty text goes away again.
  useEffect(() => {
    const timer = setTimeout(() => setEmpty(true), EMPTY_MS);
    const leave = plane.current && followDrawn(plane.current, setDrawn);
    return () => {
      clearTimeout(timer);
      leave?.();
      forgetScale();
    };
  }, []);

  const tellPicture = useEffectEvent((root: Element | null) => onPicture?.(root));
  // A boolean, so that a graphic that merely moves or grows doesn't run the effect below again.
  // onPicture hears the plane once drawn is set, and null when drawn is lost or the page unmounts.
  const isDrawn = drawn !== null;
  useEffect(() => {
    if (!isDrawn) return;
    tellPicture(plane.current);
    return () => tellPicture(null);
  }, [isDrawn]);

  const { scale = 1, left = 0, top = 0 } = place ?? {};
  // A transform leaves the layout size alone, so frame and room are given the scaled size. At
  // scale 0.5 the picture is 960 wide; with left 500 the room is 1960, and a viewport of 1000
  // scrolls by 960, enough to bring either edge to the middle.
  const [w, h] = [page.w * scale, page.h * scale];
  return (
    <>
      <div
        ref={setViewport}
        className="pv-viewport"
        role="application"
        aria-label={t('control.studio.look.viewportAria', { name })}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: it is scrolled by keyboard.
        tabIndex={0}
        data-pans={pan.state === 'off' ? undefined : pan.state}
        onPointerDownCapture={pan.onPointerDownCapture}
        onClickCapture={(event) => pan.state !== 'off' && event.stopPropagation()}
        onClick={(event) => event.target === event.currentTarget && onPick?.(null)}
        onKeyDown={pan.onKeyDown}
        onKeyUp={pan.onKeyUp}
        onBlur={pan.release}
      >
        <div className="pv-room" style={{ width: 2 * left + w, height: 2 * top + h }}>
          <div
            ref={frame}
            className="pv-page-picture"
            style={{ left, top, width: w, height: h, visibility: place ? undefined : 'hidden' }}
          >
            {backdrop}
            <div
              ref={plane}
              className="picture-canvas"
              style={{ width: page.w, height: page.h, transform: `scale(${scale})` }}
              inert
            >
              <LookPicture overlayKey={overlayKey} graphic={graphic} />
            </div>
            {surface && onPick && (
              <PartPicker
                surface={surface}
                frame={frame}
                picked={picked}
                label={t('control.te.sheet.pickAria', { label: name })}
                cycles
                onHover={setHovered}
                onPick={(pick) => {
                  // With two or more parts under the pointer the id is kept, and while it is still
                  // the picked one the hint says to click again. A single part, or a press on
                  // none, clears it.
                  setCycled(pick?.stack && pick.stack.length > 1 ? pick.slot.id : null);
                  onPick(pick);
                }}
              />
            )}
          </div>
        </div>
        {isEmpty && !drawn && <p className="pv-empty">{t('control.studio.look.emptyPage', { name })}</p>}
      </div>
      <TileLine
        {...host}
        overlayKey={overlayKey}
        name={name}
        isLinked={isLinked}
        surface={surface}
        frame={frame}
      >
        {surface &&
          (hovered
            ? t(hovered.labelKey)
            : t(
                picked !== null && picked === cycled
                  ? 'control.te.slot.clickAgain'
                  : 'control.te.slot.canvasHint',
              ))}
        {onPick && !surface && t(whyNoParts(overlayKey, look, isLinked))}
      </TileLine>
    </>
  );
}

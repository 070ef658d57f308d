/*
 * Draws one overlay as a list item: its picture, what can be clicked on it, and a line of text
 * below. Focus comes from the host, while the hovered part and the emptiness of the picture are
 * state of the tile. A watcher inside the picture frame reports whether anything has appeared, and
 * the tile shows a hint if not.
 */
import { useEffect, useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { measureOverlay, observeOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { PictureFrame } from '../../../overlays/PictureFrame.tsx';
import { LookPicture } from './LookPicture.tsx';
import { PartPicker } from './PartPicker.tsx';
import { type TileHost, TileLine, usePartsToPick, whyNoParts } from './TileLine.tsx';

interface Props extends TileHost {
  overlayKey: OverlayKey;
  /** What the look puts in its place. */
  graphic?: GraphicDoc | undefined;
  isFocused: boolean;
}

/** One overlay as it stands on the picture. */
export function FrameTile({ overlayKey, graphic, isFocused, ...host }: Props) {
  // `host` is taken apart here but also handed on whole to the line below the picture.
  const { look, onFocus, onPick, picked = null } = host;
  const t = useTranslate();
  const name = overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;
  const isLinked = graphic !== undefined;
  const parts = usePartsToPick(overlayKey, look, isLinked);
  // Decides what lies over the picture: with a surface its parts can be picked, without one a
  // button toggles the focus, provided the host has `onFocus`. A focused tile without parts
  // therefore keeps the button, whose click passes null.
  const surface = isFocused && onPick ? parts : null;
  const frame = useRef<HTMLDivElement>(null);
  const [hovered, setHovered] = useState<SurfaceSlot | null>(null);
  // Starts as false, so that the hint stays away while the overlay may still be loading.
  const [isEmpty, setEmpty] = useState(false);
  return (
    <li className={`pv-tile ${isFocused ? 'is-focused' : ''}`}>
      <div ref={frame} className="pv-tile-picture">
        <PictureFrame label={name}>
          <LookPicture overlayKey={overlayKey} graphic={graphic} />
          <EmptyWatch onChange={setEmpty} />
        </PictureFrame>
        {isEmpty && <p className="pv-empty">{t('control.studio.look.emptyTile')}</p>}
        {surface && onPick ? (
          <PartPicker
            surface={surface}
            frame={frame}
            picked={picked}
            label={t('control.te.sheet.pickAria', { label: name })}
            onHover={setHovered}
            onPick={onPick}
          />
        ) : (
          onFocus && (
            <button
              type="button"
              className="pv-tile-key"
              aria-label={t(isFocused ? 'control.te.sheet.backAria' : 'control.te.sheet.focusAria', {
                label: name,
              })}
              aria-pressed={isFocused}
              onClick={() => onFocus(isFocused ? null : overlayKey)}
            />
          )
        )}
      </div>
      <TileLine
        {...host}
        overlayKey={overlayKey}
        name={name}
        isLinked={isLinked}
        surface={surface}
        frame={frame}
      >
        {surface && hovered && t(hovered.labelKey)}
        {isFocused && onPick && !surface && t(whyNoParts(overlayKey, look, isLinked))}
      </TileLine>
    </li>
  );
}

/** So long an overlay may take until it shows something: its code may still be loading, or its moment needs a while. */
const LOOK_MS = 5000;

/** Tells when there is nothing in the picture after a while, and at once when something comes. */
function EmptyWatch({ onChange }: { onChange: (isEmpty: boolean) => void }) {
  const mark = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    // The hidden mark is there to find the element around it, which holds the overlay as well.
    const plane = mark.current?.parentElement;
    if (!plane) return;
    // An overlay that appears after 3 seconds clears this timer and the hint never shows; one that
    // appears after 7 has the hint from second 5 to 7.
    const timer = setTimeout(() => onChange(true), LOOK_MS);
    // Declared ahead of the call: should the observer call back before it has returned, `leave` is
    // still undefined and the optional call does nothing.
    let leave: (() => void) | undefined;
    leave = observeOverlay(plane, () => {
      // Changes that leave nothing to measure don't count, and the timer runs on. The first
      // measurable content ends the watch.
      if (!measureOverlay(plane)) return;
      clearTimeout(timer);
      onChange(false);
      leave?.();
    });
    // Without this, a tile that is gone could still be reported as empty. A new `onChange` also
    // leads here and starts the wait afresh, so callers need a stable function such as a state
    // setter.
    return () => {
      clearTimeout(timer);
      leave?.();
    };
  }, [onChange]);
  return <span ref={mark} {...{ [EMPTY_ATTRIBUTE]: '' }} hidden />;
}

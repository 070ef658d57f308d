/*
 * Lays a picker over a selected built-in overlay and a tag beside it that explains the mode. A
 * picked part is shared through canvasShows, and the settings panel is opened for it. The mode
 * lasts while the overlay is the last selected element outside a list and has a surface. Once that
 * is over, or on Escape, onEnd tells the parent, which takes the component away.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { activeSurface } from '../../../core/theme/surfaces/overlaySurface.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import { pictureAround } from '../../doc/place/screenPlace.ts';
import { overlayOf } from '../../doc/typeInfo.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useCanvasView } from '../../graphic/canvasView.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { PartPicker, type SlotPick } from '../../preview/sheet/PartPicker.tsx';
import { openStudioPanel } from '../../state/panels.ts';
import { useStore } from '../../state/store.ts';

/** So much room the tag takes, and the name of a part below it, px of the screen. */
const TAG_LIFT = 48;

interface Props {
  id: string;
  onEnd: () => void;
}

/** A built-in overlay whose parts are picked by pressing them; each has its own settings. */
export function OverlayParts({ id, onEnd }: Props) {
  const t = useTranslate();
  const { scale } = useCanvasView();
  const element = useGraphic((draft) => draft.elements.find((one) => one.id === id));
  // The last id is the active one. An element in a list's row doesn't count, even with the same
  // id.
  const isActive = useGraphic(
    (_, { selection }) => selection.listId === undefined && selection.ids.at(-1) === id,
  );
  // The lower edge of the picture, against which the place of the tag is checked.
  const canvasHeight = useGraphic((draft) => pictureAround(draft).y + pictureAround(draft).h);
  const { themeId } = useBrandKit();
  const config = useSceneValue((scene) => scene);
  const picked = useStore(canvasShows, ({ pickedPart }) => pickedPart);
  const frame = useRef<HTMLDivElement>(null);
  const overlayKey = element && overlayOf(element);
  const surface = overlayKey ? activeSurface(overlayKey, themeId, config) : null;
  // Covers a deleted element, too: without it there is no overlay key and so no surface.
  const isOver = !isActive || !surface;
  // Lets the effects below call the latest onEnd without running again when the parent passes a
  // new function.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (isOver) end();
  }, [isOver]);
  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return;
      // The element stays selected.
      event.stopPropagation();
      // The parent unmounts this on its onEnd, and the cleanup below then takes both listeners
      // away.
      end();
    };
    // Menus and pickers over the canvas come first.
    const canvas = frame.current?.closest<HTMLElement>('[role=application]');
    // Capturing hears the key before the elements inside the canvas do. As the key is stopped
    // there, it doesn't reach the listener on the document as well, and the mode ends once.
    canvas?.addEventListener('keydown', onKey, true);
    // From the panel beside it, too, once its fields and menus have let the key through.
    document.addEventListener('keydown', onKey);
    // The capturing listener is only found again with the same flag, so adding and removing have
    // to stay alike.
    return () => {
      canvas?.removeEventListener('keydown', onKey, true);
      document.removeEventListener('keydown', onKey);
    };
  }, []);
  if (!element || !surface || !isActive) return null;
  const { x, y, w, h } = element.frame;
  // The lift is in px of the screen, the frame in those of the canvas. At a scale of 0.5 the tag
  // needs 96: an element that ends at 1000 of 1080 is too low, and its tag goes above it, but not
  // beyond the top edge.
  const isLow = y + h + TAG_LIFT / scale > canvasHeight;
  // A null pick is ignored, so the part picked before stays.
  const pick = (part: SlotPick | null) => {
    if (!part) return;
    // A part that comes without a stack is a stack of its own.
    const stack = part.stack?.map((slot) => slot.id) ?? [part.slot.id];
    showOnCanvas({ pickedPart: { elementId: id, slot: part.slot.id, stack } });
    openStudioPanel('allSettings', 'style');
  };
  // Presses of the main button end at this box, so they don't start a gesture on the canvas around
  // it. Other buttons pass through.
  return (
    <>
      <div
        ref={frame}
        className="ip-parts"
        style={{ left: x, top: y, width: w * scale, height: h * scale }}
        onPointerDown={(event) => event.button === 0 && event.stopPropagation()}
      >
        <PartPicker
          surface={surface}
          frame={frame}
          canvas={() => document.querySelector(`.cv-picture [data-el="${CSS.escape(id)}"]`)}
          picked={picked?.elementId === id ? picked.slot : null}
          label={t('control.builder.partMode.hint')}
          onHover={() => {}}
          onPick={pick}
        />
      </div>
      {/* The names of picked parts stand over them. */}
      <span className="ip-tag" style={{ left: x, top: isLow ? Math.max(0, y - TAG_LIFT / scale) : y + h }}>
        <b>{`${t('control.builder.partMode.editing')}. ${t('control.builder.partMode.hint')}`}</b>
      </span>
    </>
  );
}

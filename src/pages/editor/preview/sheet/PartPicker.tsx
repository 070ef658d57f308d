import { type PointerEvent, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Rect } from '#common/lib/rects.ts';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { Menu } from '../../../core/ui/Menu.tsx';
import { placesOf, slotsAtPoint } from './slotsAtPoint.ts';

export interface SlotPick {
  /** The overlay. */
  readonly overlayKey: string;
  readonly slot: SurfaceSlot;
  /** What the overlay is drawn in: its properties are measured there. */
  readonly root: Element;
  /** All parts under the pointer, the best first; none when it was chosen from the list. */
  readonly stack?: readonly SurfaceSlot[];
}

interface Props {
  surface: DesignSurface;
  /** Holds the picture, or lies over it. */
  frame: RefObject<HTMLElement | null>;
  /** What the overlay is drawn in, where that isn't in the frame. */
  canvas?: () => Element | null;
  /** The id of the part that is being styled. */
  picked: string | null;
  label: string;
  /** Each press at one place goes on to the part behind it, in place of a menu. */
  cycles?: boolean;
  onHover: (slot: SurfaceSlot | null) => void;
  onPick: (pick: SlotPick | null) => void;
}

/** Lies over the picture of an overlay: a press picks one of its parts. */
export function PartPicker(props: Props) {
  const { surface, frame, picked, label, cycles = false, onHover, onPick } = props;
  const t = useTranslate();
  const [hovered, setHovered] = useState<SurfaceSlot | null>(null);
  const [choice, setChoice] = useState<{
    at: { x: number; y: number };
    slots: readonly SurfaceSlot[];
  } | null>(null);
  const lastStack = useRef('');
  const root = props.canvas ?? (() => frame.current?.querySelector('.picture-canvas') ?? null);
  const slotsAt = ({ clientX: x, clientY: y }: { clientX: number; clientY: number }) => {
    const canvas = root();
    return canvas ? slotsAtPoint(surface, canvas, { x, y }) : [];
  };
  const pick = (slot: SurfaceSlot, stack: readonly SurfaceSlot[]) => {
    const canvas = root();
    if (canvas) onPick({ overlayKey: surface.scene, slot, root: canvas, stack });
  };

  const hover = (slot: SurfaceSlot | null) => {
    if (slot === hovered) return;
    setHovered(slot);
    onHover(slot);
  };
  const press = (event: PointerEvent | React.MouseEvent) => {
    const slots = slotsAt(event);
    const [first] = slots;
    if (!first) {
      lastStack.current = '';
      onPick(null);
      return;
    }
    if (!cycles && slots.length > 1) {
      setChoice({ at: { x: event.clientX, y: event.clientY }, slots });
      return;
    }
    const stack = slots.map(({ id }) => id).join('|');
    const now = stack === lastStack.current ? slots.findIndex(({ id }) => id === picked) : -1;
    lastStack.current = stack;
    pick(slots[(now + 1) % slots.length] ?? first, slots);
  };

  const active = surface.slots.find(({ id }) => id === picked) ?? null;
  return (
    <>
      {/* By keyboard the parts are chosen from the list below the picture. */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: see above. */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: see above. */}
      <div
        className="pv-pick"
        title={label}
        onPointerMove={(event) => hover(slotsAt(event)[0] ?? null)}
        onPointerLeave={() => hover(null)}
        onClick={press}
      />
      {hovered && hovered !== active && <PartFrames slot={hovered} frame={frame} canvas={root} />}
      {active && <PartFrames slot={active} frame={frame} canvas={root} isPicked />}
      {choice && (
        <Menu
          label={t('control.te.slot.overlapPick')}
          anchor={choice.at}
          items={[
            { heading: t('control.te.slot.overlapPick') },
            ...choice.slots.map((slot) => ({
              label: t(slot.labelKey),
              onSelect: () => pick(slot, choice.slots),
            })),
          ]}
          onClose={() => setChoice(null)}
        />
      )}
    </>
  );
}

/** The race goes on, and rows change their places. */
const FOLLOW_MS = 200;
const TAG_PX = 22;

interface FramesProps extends Pick<Props, 'frame'> {
  slot: SurfaceSlot;
  canvas: () => Element | null;
  isPicked?: boolean;
}

/** A rim round every place of the part, and its name beside the graphic. */
function PartFrames({ slot, frame, canvas: root, isPicked = false }: FramesProps) {
  const t = useTranslate();
  const [places, setPlaces] = useState<{ parts: readonly Rect[]; graphic: Rect | null }>({
    parts: [],
    graphic: null,
  });
  const measured = useEffectEvent(root);
  useEffect(() => {
    const measure = () => {
      const host = frame.current;
      const canvas = measured();
      if (!host || !canvas) return;
      const { left, top } = host.getBoundingClientRect();
      const within = ({ x, y, w, h }: Rect) => ({ x: x - left, y: y - top, w, h });
      const graphic = measureOverlay(canvas);
      const parts = placesOf(slot, canvas).map((place) => {
        const { x, y, width: w, height: h } = place.getBoundingClientRect();
        return within({ x, y, w, h });
      });
      setPlaces((last) => keepSame(last, { parts, graphic: graphic && within(graphic) }));
    };
    measure();
    const timer = setInterval(measure, FOLLOW_MS);
    return () => clearInterval(timer);
  }, [slot, frame]);

  const [first] = places.parts;
  const { graphic } = places;
  if (!first || !graphic) return null;
  const isAbove = graphic.y >= TAG_PX;
  return (
    <div className={`pv-parts ${isPicked ? 'is-picked' : ''}`} aria-hidden="true">
      {places.parts.map(({ x, y, w, h }, index) => (
        <i key={index} style={{ transform: `translate(${x}px, ${y}px)`, width: w, height: h }} />
      ))}
      <span
        style={
          isAbove
            ? { left: first.x, top: graphic.y - TAG_PX }
            : { left: graphic.x + graphic.w + 4, top: Math.max(0, first.y) }
        }
      >
        {t(slot.labelKey)}
      </span>
    </div>
  );
}

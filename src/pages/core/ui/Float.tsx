import './ui.css';
import { autoUpdate, computePosition, flip, offset, type Placement, shift, size } from '@floating-ui/dom';
import { type ComponentProps, useEffect, useLayoutEffect, useRef } from 'react';
import { intersects, type Rect } from '#common/lib/rects.ts';

/** From the edges of the window. */
const EDGE_PX = 8;

export type FloatAnchor = Element | { readonly x: number; readonly y: number };

interface Props extends Omit<ComponentProps<'div'>, 'popover' | 'ref'> {
  /** What it belongs to, or a place in the window. */
  anchor: FloatAnchor;
  placement?: Placement;
  /** At least as wide as its anchor. */
  matchWidth?: boolean;
  /** Between the two, in px. */
  gap?: number;
  /** What it should leave in sight, in pixels of the window: it goes beside it where there is room. */
  avoid?: () => Rect | null;
  /** Stays while another window is in front: a file may be chosen there. */
  staysOnBlur?: boolean;
  /** A press outside, or another window. */
  onClose: () => void;
}

/**
 * Something small beside its anchor, above everything else. It stays where it is in the page's structure, so a dialog
 * around it keeps the focus. Escape is for its owner to handle.
 */
export function Float(props: Props) {
  const {
    anchor,
    placement = 'bottom-start',
    matchWidth = false,
    gap = 4,
    avoid,
    staysOnBlur = false,
    onClose,
    className = '',
    ...rest
  } = props;
  const box = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const element = box.current;
    if (!element) return;
    element.showPopover();
    const reference = anchor instanceof Element ? anchor : pointAnchor(anchor);
    const place = async () => {
      const { x, y } = await computePosition(reference, element, {
        strategy: 'fixed',
        placement,
        middleware: [
          offset(gap),
          flip({ padding: EDGE_PX }),
          shift({ padding: EDGE_PX }),
          size({
            padding: EDGE_PX,
            apply({ availableHeight, rects }) {
              element.style.maxHeight = `${Math.max(availableHeight, 80)}px`;
              if (matchWidth) element.style.minWidth = `${rects.reference.width}px`;
            },
          }),
        ],
      });
      const left = besides(avoid?.(), { x, y, w: element.offsetWidth, h: element.offsetHeight });
      element.style.transform = `translate(${Math.round(left)}px, ${Math.round(y)}px)`;
    };
    return autoUpdate(reference, element, () => void place());
  }, [anchor, placement, matchWidth, gap, avoid]);

  const close = useRef(onClose);
  useEffect(() => {
    close.current = onClose;
  });
  useEffect(() => {
    const onPress = ({ target }: PointerEvent) => {
      if (!(target instanceof Node) || box.current?.contains(target)) return;
      if (!(anchor instanceof Element && anchor.contains(target))) close.current();
    };
    const onLeave = () => close.current();
    document.addEventListener('pointerdown', onPress, true);
    if (!staysOnBlur) window.addEventListener('blur', onLeave);
    return () => {
      document.removeEventListener('pointerdown', onPress, true);
      window.removeEventListener('blur', onLeave);
    };
  }, [anchor, staysOnBlur]);

  return <div ref={box} popover="manual" className={`ui-layer ui-float ${className}`} {...rest} />;
}

/** The nearest place beside the other; where it is when neither side has room. */
function besides(other: Rect | null | undefined, box: Rect): number {
  if (!other || !intersects(other, box)) return box.x;
  const places = [other.x - box.w - EDGE_PX, other.x + other.w + EDGE_PX];
  const free = places.filter((x) => x >= EDGE_PX && x + box.w <= innerWidth - EDGE_PX);
  return free.sort((a, b) => Math.abs(a - box.x) - Math.abs(b - box.x))[0] ?? box.x;
}

function pointAnchor({ x, y }: { readonly x: number; readonly y: number }) {
  return { getBoundingClientRect: () => new DOMRect(x, y, 0, 0) };
}

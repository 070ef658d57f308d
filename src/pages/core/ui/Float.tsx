import './ui.css';
import { autoUpdate, computePosition, flip, offset, type Placement, shift, size } from '@floating-ui/dom';
import { type ComponentProps, useEffect, useLayoutEffect, useRef } from 'react';

export type FloatAnchor = Element | { readonly x: number; readonly y: number };

interface Props extends Omit<ComponentProps<'div'>, 'popover' | 'ref'> {
  /** What it belongs to, or a place in the window. */
  anchor: FloatAnchor;
  placement?: Placement;
  /** At least as wide as its anchor. */
  matchWidth?: boolean;
  /** Between the two, in px. */
  gap?: number;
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
          flip({ padding: 8 }),
          shift({ padding: 8 }),
          size({
            padding: 8,
            apply({ availableHeight, rects }) {
              element.style.maxHeight = `${Math.max(availableHeight, 80)}px`;
              if (matchWidth) element.style.minWidth = `${rects.reference.width}px`;
            },
          }),
        ],
      });
      element.style.transform = `translate(${Math.round(x)}px, ${Math.round(y)}px)`;
    };
    return autoUpdate(reference, element, () => void place());
  }, [anchor, placement, matchWidth, gap]);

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
    window.addEventListener('blur', onLeave);
    return () => {
      document.removeEventListener('pointerdown', onPress, true);
      window.removeEventListener('blur', onLeave);
    };
  }, [anchor]);

  return <div ref={box} popover="manual" className={`ui-layer ui-float ${className}`} {...rest} />;
}

function pointAnchor({ x, y }: { readonly x: number; readonly y: number }) {
  return { getBoundingClientRect: () => new DOMRect(x, y, 0, 0) };
}

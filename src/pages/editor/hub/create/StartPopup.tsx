/*
 * Wraps its children in a floating dialog and looks after the focus. It moves into the box on
 * opening; Escape, or Tab past either end, closes the dialog and gives the focus back to the
 * anchor. Focus that goes elsewhere closes it as well, but is left where it went.
 */
import { type FocusEvent, type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { Float } from '../../../core/ui/Float.tsx';
import { focusableIn } from '../../../core/ui/moveFocus.ts';

interface Props {
  label: string;
  className: string;
  anchor: Element;
  staysOnBlur?: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** A small dialog below the key that has opened it. It goes with the focus. */
export function StartPopup({ label, className, anchor, staysOnBlur, onClose, children }: Props) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (box.current) focusableIn(box.current)[0]?.focus({ preventScroll: true });
  }, []);
  const leave = () => {
    onClose();
    if (anchor instanceof HTMLElement) anchor.focus();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Escape') {
      // Keeps handlers further up from acting on the same key.
      event.stopPropagation();
      return leave();
    }
    if (event.key !== 'Tab' || !box.current) return;
    const stops = focusableIn(box.current).filter(({ tabIndex }) => tabIndex >= 0);
    // Of three stops, Tab leaves from the third and Shift+Tab from the first; in between the
    // browser moves on.
    if (stops.at(event.shiftKey ? 0 : -1) !== document.activeElement) return;
    event.preventDefault();
    leave();
  };
  const onBlur = ({ relatedTarget: next }: FocusEvent) => {
    // Without a next element, or with the anchor as the next one, it stays open.
    if (next instanceof Node && !box.current?.contains(next) && !anchor.contains(next)) onClose();
  };
  return (
    <Float
      anchor={anchor}
      gap={6}
      staysOnBlur={staysOnBlur ?? false}
      onClose={onClose}
      className={`hub-popup ${className}`}
    >
      <div ref={box} role="dialog" aria-label={label} tabIndex={-1} onKeyDown={onKeyDown} onBlur={onBlur}>
        {children}
      </div>
    </Float>
  );
}

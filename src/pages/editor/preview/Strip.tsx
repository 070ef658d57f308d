import { type ReactNode, useLayoutEffect, useRef } from 'react';
import './preview.css';

interface Props {
  label: string;
  /** From side to side. */
  wide?: boolean;
  children: ReactNode;
}

/** A line over the foot of the page, which stays until its own keys take it away. */
export function Strip({ label, wide = false, children }: Props) {
  const strip = useRef<HTMLElement>(null);
  useLayoutEffect(() => strip.current?.showPopover(), []);
  return (
    <section
      ref={strip}
      popover="manual"
      className={`ui-layer pv-strip ${wide ? 'wide' : ''}`}
      aria-label={label}
      // F6 must lead to the bar that it belongs to, not only to its keys.
      data-region
    >
      {children}
    </section>
  );
}

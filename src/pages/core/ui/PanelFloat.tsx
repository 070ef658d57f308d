import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { Rect } from '#common/lib/rects.ts';
import { Float } from './Float.tsx';
import { floatExits } from './floatExits.ts';

interface Props {
  label: string;
  /** The key that has opened it. */
  anchor: HTMLElement;
  className?: string;
  /** Around what stands in it. */
  bodyClass?: string;
  /** What it should leave in sight, as for `Float`. */
  avoid?: () => Rect | null;
  /** Whoever opens it can type at once what he looks for. */
  startsInSearch?: boolean;
  onClose: () => void;
  /** `leave` closes it, and gives the keyboard back to the key: for choices that end it. */
  children: (leave: () => void) => ReactNode;
}

/** A panel of controls beside its key. It has the keyboard at once; Escape leads back to the key. */
export function PanelFloat(props: Props) {
  const { label, anchor, className, bodyClass, avoid, startsInSearch = false, onClose, children } = props;
  const { leave, onKeyDown } = floatExits(anchor, onClose);
  const body = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    // Not the first control in it: choices are tried out as soon as they have the focus.
    const first = startsInSearch ? body.current?.querySelector('input') : body.current;
    first?.focus({ preventScroll: true });
  }, [startsInSearch]);
  return (
    <Float
      anchor={anchor}
      avoid={avoid}
      className={`ui-panel-float ${className ?? ''}`}
      role="dialog"
      aria-label={label}
      onClose={onClose}
      onKeyDown={onKeyDown}
    >
      <div ref={body} tabIndex={-1} className={bodyClass}>
        {children(leave)}
      </div>
    </Float>
  );
}

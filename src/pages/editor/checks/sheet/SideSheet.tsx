import { type ReactNode, useEffect, useId, useRef, useState } from 'react';
import { Button } from '../../../core/ui/Button.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import type { IconName } from '../../../core/ui/icons.ts';
import './checks.css';

interface Props {
  icon: IconName;
  title: string;
  closeLabel: string;
  onClose: () => void;
  /** Gets the keyboard back, if it is still there; else whoever had it before. */
  toggle?: () => HTMLElement | null;
  children: ReactNode;
}

/** Of the sheets that are open, as their `z-index`. */
const layers: number[] = [];
const LOWEST = 10;

/** The one that was opened last lies above. */
function useLayer(): number {
  const [layer] = useState(() => Math.max(LOWEST - 1, ...layers) + 1);
  useEffect(() => {
    layers.push(layer);
    return () => void layers.splice(layers.indexOf(layer), 1);
  }, [layer]);
  return layer;
}

/** At the right edge of a studio, below its bar. What it lies over can still be used. */
export function SideSheet({ icon, title, closeLabel, onClose, toggle, children }: Props) {
  const id = useId();
  const zIndex = useLayer();
  const sheet = useRef<HTMLElement>(null);
  const findToggle = useRef(toggle);
  useEffect(() => {
    const before = document.activeElement;
    const key = findToggle.current?.();
    sheet.current?.focus({ preventScroll: true });
    return () => {
      const now = document.activeElement;
      if (now && now !== document.body) return;
      const next = key?.isConnected ? key : before;
      if (next instanceof HTMLElement) next.focus({ preventScroll: true });
    };
  }, []);
  return (
    <section
      ref={sheet}
      className="chk-sheet"
      style={{ zIndex }}
      aria-labelledby={id}
      tabIndex={-1}
      data-region
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        event.stopPropagation();
        onClose();
      }}
    >
      <header>
        <Icon name={icon} />
        <h2 id={id}>{title}</h2>
        <Button kind="quiet" size="s" icon="x" label={closeLabel} onClick={onClose} />
      </header>
      <div className="chk-body">{children}</div>
    </section>
  );
}

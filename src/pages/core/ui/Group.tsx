import './ui.css';
import { type ReactNode, useRef } from 'react';
import { useArrowKeys } from './useArrowKeys.ts';

interface Props {
  /** What the buttons are for. */
  label: string;
  /** One piece without gaps. */
  joined?: boolean;
  className?: string;
  children: ReactNode;
}

/** Buttons that belong together: one stop of the Tab key. */
export function Group({ label, joined = false, className = '', children }: Props) {
  const group = useRef<HTMLDivElement>(null);
  return (
    <div
      ref={group}
      role="toolbar"
      aria-label={label}
      className={`ui-group ${joined ? 'joined' : ''} ${className}`}
      {...useArrowKeys(group)}
    >
      {children}
    </div>
  );
}

import './ui.css';
import type { ReactNode } from 'react';
import { FilledIcon } from './Icon.tsx';

interface Props {
  /** `air` only for what viewers see now. */
  tone?: 'plain' | 'air' | 'ready' | 'next' | 'warn';
  children: ReactNode;
}

/** One or two words about a thing; it can't be pressed. */
export function Badge({ tone = 'plain', children }: Props) {
  return (
    <span className={`ui-badge ${tone}`}>
      {tone === 'warn' && <FilledIcon name="alert-triangle" size={11} />}
      {children}
    </span>
  );
}

/** How many there are. */
export function Count({ value }: { value: number }) {
  return <span className="ui-count">{value}</span>;
}

import './ui.css';
import type { ReactNode } from 'react';
import { Icon } from './Icon.tsx';

/** What is wrong with the field above, in one sentence. */
export function Message({ children, floats = false }: { children: ReactNode; floats?: boolean }) {
  return (
    <span className={`ui-message ${floats ? 'floats' : ''}`} role="alert">
      <Icon name="alert-triangle" size={14} />
      {children}
    </span>
  );
}

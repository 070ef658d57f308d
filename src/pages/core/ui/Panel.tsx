import './ui.css';
import { type ComponentProps, type ReactNode, useState } from 'react';
import { useScrollPlace } from './useScrollPlace.ts';

interface Props extends ComponentProps<'div'> {
  /** Keeps its scroll place under this name: the panel's id. */
  id: string;
  /** Stands still above what scrolls: a "ui-bar" with the search. */
  head?: ReactNode;
  /** Stands still below it. */
  foot?: ReactNode;
  bodyClass?: string;
}

/**
 * What stands in a tab, a page or a window of its own. It comes back scrolled as it was left; its search and filters do
 * so with `useKeptState`.
 */
export function Panel({ id, head, foot, className = '', bodyClass = '', children, ...rest }: Props) {
  const [body, setBody] = useState<HTMLElement | null>(null);
  useScrollPlace(body, id);
  return (
    <div className={`ui-pane ${className}`} {...rest}>
      {head}
      <div ref={setBody} className={`ui-pane-body ${bodyClass}`}>
        {children}
      </div>
      {foot}
    </div>
  );
}

import './ui.css';
import type { ReactNode } from 'react';
import { FilledIcon, Icon } from './Icon.tsx';
import { useLeaveKeyboard } from './useLeaveKeyboard.ts';

interface Props {
  /** `hard`: the show is at risk. `warn`: a warning. `note`: a question. */
  level: 'hard' | 'warn' | 'note';
  /** What is so: "Connection lost." */
  fact: string;
  /** What to do, or what happens next. */
  children?: ReactNode;
  /** Small buttons. */
  actions?: ReactNode;
  /** One line of 30 px, for the lane of notices. */
  lane?: boolean;
  /** Read out at once; a show at risk always is. */
  alert?: boolean;
  className?: string;
}

export function Banner({ level, fact, children, actions, lane = false, alert, className = '' }: Props) {
  const leaving = useLeaveKeyboard();
  return (
    <div
      ref={lane ? leaving : undefined}
      className={`ui-banner ${level} ${lane ? 'lane' : ''} ${className}`}
      role={alert || level === 'hard' ? 'alert' : 'status'}
    >
      {level === 'hard' ? (
        <FilledIcon name="alert-triangle" />
      ) : (
        <Icon name={level === 'warn' ? 'alert-triangle' : 'info-circle'} />
      )}
      <span className="ui-banner-text" onPointerEnter={lane ? tellInFull : undefined}>
        <b>{fact}</b> {children}
      </span>
      {actions}
    </div>
  );
}

function tellInFull({ currentTarget: text }: { currentTarget: HTMLElement }): void {
  text.title = text.scrollWidth > text.clientWidth ? (text.textContent ?? '') : '';
}

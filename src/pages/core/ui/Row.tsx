import './ui.css';
import type { ComponentProps, ReactNode } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';

interface Props extends ComponentProps<'button'> {
  icon?: IconName;
  selected?: boolean;
  /** What stands at the end: a count, a hotkey, a badge. */
  end?: ReactNode;
}

/** One line of a list that can be pressed. */
export function Row({ icon, selected = false, end, className = '', children, ...rest }: Props) {
  return (
    <button type="button" className={`ui-row ${selected ? 'sel' : ''} ${className}`} {...rest}>
      {icon && <Icon name={icon} />}
      <span className="ui-row-text">{children}</span>
      {end}
    </button>
  );
}

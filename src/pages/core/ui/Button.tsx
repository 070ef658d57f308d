import './ui.css';
import type { ComponentProps } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';

export interface ButtonProps extends ComponentProps<'button'> {
  /** `primary` once in a view, `quiet` for tools and Cancel, `warn` for grave steps. */
  kind?: 'key' | 'primary' | 'quiet' | 'warn';
  /** 24, 28 or 40 px high; the last for what changes the picture. */
  size?: 's' | 'm' | 'l';
  icon?: IconName;
  iconEnd?: IconName;
  /** Chosen or switched on; absent for a button that only does something. */
  on?: boolean;
  /** Keeps its width and the focus, and takes no press. */
  busy?: boolean;
  /** The name of a button without words, also shown as its tip. */
  label?: string;
}

export function Button({
  kind = 'key',
  size = 'm',
  icon,
  iconEnd,
  on,
  busy = false,
  label,
  className = '',
  children,
  onClick,
  ...rest
}: ButtonProps) {
  const hasWords = children !== undefined && children !== null && children !== false;
  const classes = [
    'ui-btn',
    kind !== 'key' && kind,
    size !== 'm' && size,
    !hasWords && 'i',
    icon && 'has-icon',
    on && 'on',
    busy && 'busy',
    className,
  ];
  return (
    <button
      type="button"
      className={classes.filter(Boolean).join(' ')}
      aria-label={label}
      title={label}
      aria-pressed={on}
      aria-busy={busy || undefined}
      aria-disabled={busy || undefined}
      onClick={busy ? undefined : onClick}
      {...rest}
    >
      {busy ? <i className="ui-ring" /> : icon && <Icon name={icon} size={size === 's' ? 14 : 16} />}
      {typeof children === 'string' ? <span className="ui-words">{children}</span> : children}
      {iconEnd && <Icon name={iconEnd} size={14} />}
    </button>
  );
}

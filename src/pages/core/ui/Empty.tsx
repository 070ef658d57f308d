import './ui.css';
import './uiTexts.ts';
import type { ReactNode } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';

interface Props {
  /** Of what will stand here; an error shows the triangle. */
  icon?: IconName;
  /** "No incidents yet". */
  fact: string;
  /** What will fill it, or the reason. */
  children?: ReactNode;
  /** A button, when the operator can do something. */
  action?: ReactNode;
  isError?: boolean;
}

/** A panel without content. */
export function Empty({ icon = 'info-circle', fact, children, action, isError = false }: Props) {
  return (
    <div className="ui-empty" role={isError ? 'alert' : undefined}>
      <Icon name={isError ? 'alert-triangle' : icon} size={24} />
      <b>{fact}</b>
      {children && <span>{children}</span>}
      {action}
    </div>
  );
}

/** Grey bars in the shape of what is coming, in per cent of the width. Nothing shows for the first 300 ms. */
export function Loading({ bars = [62, 86, 44] }: { bars?: readonly number[] }) {
  const t = useTranslate();
  return (
    <div className="ui-loading" role="status" aria-label={t('ui.loading')}>
      {bars.map((width, index) => (
        <i key={index} style={{ width: `${width}%` }} />
      ))}
    </div>
  );
}

import './ui.css';
import type { ReactNode } from 'react';
import { Button } from './Button.tsx';
import { Icon } from './Icon.tsx';

interface CardProps {
  title: string;
  /** Explains the title to the pointer. */
  tip?: string;
  /** How things stand, in a line. */
  summary?: ReactNode;
  links?: readonly { readonly label: string; readonly onClick: () => void; readonly testId?: string }[];
  /** Takes the whole row of cards. */
  wide?: boolean;
  /** Of its classes, for a page that draws cards its own way. */
  prefix?: string;
  className?: string;
  testId?: string;
  /** By which the tour finds it. */
  tourAnchor?: string;
  children?: ReactNode;
}

/** One subject of a page of settings: what it is, how it stands, where it is changed. */
export function SettingsCard({
  title,
  tip,
  summary,
  links = [],
  wide = false,
  prefix = 'ctl',
  className = '',
  testId,
  tourAnchor,
  children,
}: CardProps) {
  return (
    <section
      className={`${prefix}-card ${wide ? `${prefix}-card--wide` : ''} ${className}`}
      aria-label={title}
      data-testid={testId}
      data-tour={tourAnchor}
    >
      <header className={`${prefix}-card-head`}>
        <h3 className={`${prefix}-card-title`}>{title}</h3>
        {tip && (
          <span className={`${prefix}-card-tip`} role="img" aria-label={tip} title={tip}>
            <Icon name="info-circle" />
          </span>
        )}
        {links.map(({ label, onClick, testId: linkId }) => (
          <Button
            key={label}
            kind="quiet"
            size="s"
            className={`${prefix}-link`}
            data-testid={linkId}
            onClick={onClick}
          >
            {label}
          </Button>
        ))}
      </header>
      {summary && <p className={`${prefix}-card-sum`}>{summary}</p>}
      {children && <div className={`${prefix}-card-body`}>{children}</div>}
    </section>
  );
}

export interface SettingsTile {
  readonly label: string;
  readonly value: ReactNode;
  /** "warn" is amber; others are for pages with classes of their own. */
  readonly tone?: string;
  readonly testId?: string;
}

/** Figures side by side. */
export function SettingsTiles({
  tiles,
  prefix = 'ctl',
}: {
  tiles: readonly SettingsTile[];
  prefix?: string;
}) {
  return (
    <dl className={`${prefix}-tiles`}>
      {tiles.map(({ label, value, tone, testId }) => (
        <div
          key={label}
          className={`${prefix}-tile ${tone ? `${prefix}-tile--${tone}` : ''}`}
          data-testid={testId}
        >
          <dt className={`${prefix}-tile-label`}>{label}</dt>
          <dd className={`${prefix}-tile-value`}>{value}</dd>
        </div>
      ))}
    </dl>
  );
}

import './ui.css';
import { type ReactNode, useEffect, useState } from 'react';
import { useStoredSwitch } from '../storage/useStoredSwitch.ts';
import { Icon } from './Icon.tsx';

interface Props {
  /** Remembers under this name whether it is open. */
  id: string;
  title: string;
  /** At the right end, what it holds while it is closed: "2 cars within 6 s". */
  summary?: ReactNode;
  /** Until the operator has opened or closed it himself. */
  defaultOpen?: boolean;
  /** Something in it waits for him: it opens, and its head is amber. */
  waits?: boolean;
  className?: string;
  children: ReactNode;
}

/** A part of a panel that can be closed. */
export function PanelBlock(props: Props) {
  const { id, title, summary, defaultOpen = false, waits = false, className = '', children } = props;
  const [isLeftOpen, leaveOpen] = useStoredSwitch(`qor.panel.block.${id}`, defaultOpen);
  const [isCalled, call] = useState(waits);
  useEffect(() => call(waits), [waits]);
  const isOpen = isLeftOpen || isCalled;
  useEffect(() => {
    // What opens by itself must not push away the field that somebody writes in.
    if (isCalled) document.querySelector(':is(input, textarea):focus')?.scrollIntoView({ block: 'nearest' });
  }, [isCalled]);
  return (
    <section className={`ui-block ${waits ? 'wait' : ''} ${className}`} aria-label={title}>
      <button
        type="button"
        className="ui-block-head"
        aria-expanded={isOpen}
        onClick={() => {
          call(false);
          leaveOpen(!isOpen);
        }}
      >
        <b>{title}</b>
        <span className="ui-block-sum ui-cut">{summary}</span>
        <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={14} />
      </button>
      {isOpen && <div className="ui-block-body">{children}</div>}
    </section>
  );
}

/*
 * Draws a row of tab buttons for a value that the parent owns. A press and an arrow key both end
 * in `onChange`, and the mark moves only when the parent hands the new `value` back. `tabPanel`
 * gives the panel the id that the chosen tab names in `aria-controls`, so both have to be given
 * the same `id`.
 */
import './ui.css';
import { type KeyboardEvent, useRef } from 'react';
import { Icon } from './Icon.tsx';
import type { IconName } from './icons.ts';
import { moveFocus } from './moveFocus.ts';
import { keepsArrows } from './workPlace.ts';

export interface Tab<V extends string = string> {
  readonly value: V;
  readonly label: string;
  readonly icon?: IconName;
  /**
   * Zero is shown as well; only an absent count leaves the badge out.
   */
  readonly count?: number;
  readonly disabled?: boolean;
}

interface Props<V extends string> {
  label: string;
  value: V;
  tabs: readonly Tab<V>[];
  onChange: (value: V) => void;
  /** Ties tabs and panel together: the panel gets `tabPanel(id)`. */
  id: string;
  className?: string;
}

/** The arrow keys choose at once. */
export function Tabs<V extends string>({ label, value, tabs, onChange, id, className = '' }: Props<V>) {
  const list = useRef<HTMLDivElement>(null);
  const onKeyDown = (event: KeyboardEvent) => {
    // This comes before `moveFocus`, so that neither the focus nor the choice changes while the
    // arrows are kept.
    if (keepsArrows()) return;
    const items = [...(list.current?.querySelectorAll<HTMLElement>('[role=tab]:enabled') ?? [])];
    const target = moveFocus(event, items, 'row');
    // Without a target the lookup compares with undefined, which no tab has as its value, so other
    // keys choose nothing.
    const tab = tabs.find((entry) => entry.value === target?.dataset.tab);
    if (tab) onChange(tab.value);
  };
  return (
    <div
      ref={list}
      role="tablist"
      aria-label={label}
      className={`ui-tabs ${className}`}
      onKeyDown={onKeyDown}
    >
      {tabs.map((tab) => {
        // Only the chosen tab is a stop of the Tab key, so `value` has to be that of a tab in the
        // list.
        const isChosen = tab.value === value;
        return (
          <button
            key={tab.value}
            type="button"
            role="tab"
            data-tab={tab.value}
            aria-selected={isChosen}
            aria-controls={isChosen ? `${id}-panel` : undefined}
            tabIndex={isChosen ? 0 : -1}
            // The name may have no room.
            title={tab.icon && !isChosen ? tab.label : undefined}
            disabled={tab.disabled}
            className={`ui-tab ${isChosen ? 'on' : ''}`}
            onClick={() => onChange(tab.value)}
          >
            {tab.icon && <Icon name={tab.icon} />}
            <span className="ui-tab-name">{tab.label}</span>
            {tab.count !== undefined && <span className="ui-count">{tab.count}</span>}
          </button>
        );
      })}
    </div>
  );
}

/** For the element that holds what the chosen tab shows. */
export function tabPanel(id: string) {
  return { id: `${id}-panel`, role: 'tabpanel' } as const;
}

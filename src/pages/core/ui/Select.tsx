import './ui.css';
import { type ComponentProps, useState } from 'react';
import { useLabel, useSize } from './lineContext.ts';

export interface SelectOption<V extends string = string> {
  readonly value: V;
  readonly label: string;
  readonly disabled?: boolean;
  /** Options of one group follow each other under its name. */
  readonly group?: string;
}

interface Props<V extends string> extends Omit<ComponentProps<'select'>, 'value' | 'onChange' | 'size'> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: V;
  options: readonly SelectOption<V>[];
  onChange: (value: V) => void;
  size?: 's' | 'm' | 'l';
  /** For long lists that each of many rows has: the choices are there once somebody goes to it. */
  fillsLate?: boolean;
}

/** One of several; the browser's own list, so letters, arrows and screen readers work as everywhere. */
export function Select<V extends string>({
  label,
  value,
  options,
  onChange,
  size,
  className = '',
  fillsLate = false,
  ...rest
}: Props<V>) {
  const name = useLabel(label);
  const height = useSize(size);
  // As the browser chooses: the first, where none is set.
  const shown = options.find((option) => option.value === value) ?? options.find(({ disabled }) => !disabled);
  const [isFilled, setFilled] = useState(!fillsLate);
  const listed = isFilled ? options : options.filter((option) => option === shown);
  // The browser opens the list only after both.
  const fill = isFilled ? undefined : () => setFilled(true);
  return (
    <select
      aria-label={name}
      title={shown?.label}
      className={`ui-btn ui-select ${height === 'm' ? '' : height} ${className}`}
      value={value}
      onPointerDown={fill}
      onFocus={fill}
      onChange={(event) => {
        const picked = options.find((option) => option.value === event.target.value);
        if (picked) onChange(picked.value);
      }}
      // It closes the open list, and not also the panel around it.
      onKeyDown={(event) => {
        if (event.key === 'Escape' && event.target instanceof HTMLOptionElement) event.stopPropagation();
      }}
      {...rest}
    >
      {/* The browser's own words can't be cut. Where it draws the list itself, it leaves this out. */}
      {/* biome-ignore lint/a11y/noAriaHiddenOnFocusable: it takes no focus. */}
      <button type="button" disabled aria-hidden="true">
        <span className="ui-words">{shown?.label}</span>
      </button>
      {grouped(listed).map(([group, members]) =>
        group === undefined ? (
          members.map(optionOf)
        ) : (
          <optgroup key={group} label={group}>
            {members.map(optionOf)}
          </optgroup>
        ),
      )}
    </select>
  );
}

function optionOf({ value, label, disabled }: SelectOption) {
  return (
    <option key={value} value={value} disabled={disabled}>
      {label}
    </option>
  );
}

function grouped(options: readonly SelectOption[]): [string | undefined, SelectOption[]][] {
  const groups: [string | undefined, SelectOption[]][] = [];
  for (const option of options) {
    const last = groups.at(-1);
    if (last && last[0] === option.group) last[1].push(option);
    else groups.push([option.group, [option]]);
  }
  return groups;
}

import type { ReactNode } from 'react';
import { Float, type FloatAnchor } from './Float.tsx';
import { Icon } from './Icon.tsx';

interface Option<V extends string | number> {
  readonly value: V;
  readonly label: string;
  /** Stands in front: a car number. */
  readonly mark?: string | undefined;
  /** Stands at the end. */
  readonly detail?: string | undefined;
}

interface Props<V extends string | number, O extends Option<V>> {
  /** Its field names the list as `${id}-list`, and the marked option as `${id}-${marked}`. */
  id: string;
  label: string;
  anchor: FloatAnchor;
  placement?: 'bottom-start' | 'top-start';
  options: readonly O[];
  /** Where the arrow keys are; -1: nowhere. */
  marked: number;
  /** The pointer marks, too. */
  onMark?: (index: number) => void;
  /** The chosen one. */
  value?: V | null;
  onPick: (option: O) => void;
  onClose: () => void;
  /** Draws the label, with what was found in it. */
  face?: (label: string) => ReactNode;
  /** Below the options. */
  children?: ReactNode;
}

/** What a field offers while somebody types in it. The field keeps the keyboard. */
export function ComboList<V extends string | number, O extends Option<V>>(props: Props<V, O>) {
  const {
    id,
    label,
    anchor,
    placement,
    options,
    marked,
    onMark,
    value = null,
    onPick,
    onClose,
    face,
    children,
  } = props;
  return (
    <Float anchor={anchor} placement={placement} matchWidth onClose={onClose} className="ui-menu">
      <div id={`${id}-list`} role="listbox" aria-label={label}>
        {options.map((option, index) => (
          // biome-ignore lint/a11y/useFocusableInteractive lint/a11y/useKeyWithClickEvents: the field has the keyboard.
          <div
            key={option.value}
            id={`${id}-${index}`}
            ref={(row) => {
              if (index === marked) row?.scrollIntoView({ block: 'nearest' });
            }}
            role="option"
            aria-selected={option.value === value}
            className={`ui-row ${index === marked ? 'now' : ''} ${option.value === value ? 'sel' : ''}`}
            // The field would lose the focus before the click arrives.
            onPointerDown={(event) => event.preventDefault()}
            onPointerMove={onMark && index !== marked ? () => onMark(index) : undefined}
            onClick={() => onPick(option)}
          >
            {option.mark !== undefined && <span className="ui-combo-mark">{option.mark}</span>}
            <span className="ui-row-text">{face ? face(option.label) : option.label}</span>
            {option.detail !== undefined && <span className="ui-combo-mark">{option.detail}</span>}
            {option.value === value && <Icon name="check" />}
          </div>
        ))}
      </div>
      {children}
    </Float>
  );
}

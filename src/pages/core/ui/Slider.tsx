import './ui.css';
import { type CSSProperties, use, useState } from 'react';
import { useLabel } from './lineContext.ts';
import { NumberField } from './NumberField.tsx';
import { RehearsalContext } from './rehearsal.ts';
import { useCommitted } from './useCommitted.ts';

interface Props {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: number;
  min: number;
  max: number;
  step?: number;
  /** What stands at the end: "62 %". */
  format?: (value: number) => string;
  /** With it the number at the end can be typed, also between the steps. */
  unit?: string;
  /** Of what is typed. */
  decimals?: number;
  /** Hears every place the knob passes; in a design that one is only tried out, and made where the knob was let go. */
  onChange?: (value: number) => void;
  /** Hears every place too, and null when the knob rests: shows what `onCommit` would make. */
  onTry?: (value: number | null) => void;
  /** Hears where it was let go. */
  onCommit?: (value: number) => void;
  disabled?: boolean;
  className?: string;
}

export function Slider(props: Props) {
  const { value, min, max, step = 1, unit, onChange, onCommit, onTry, disabled } = props;
  const { format = (number: number) => (unit ? `${number}\u202f${unit}` : String(number)) } = props;
  const label = useLabel(props.label);
  const [dragged, setDragged] = useState<number | null>(null);
  const shown = dragged ?? value;
  const rehearse = use(RehearsalContext);
  // One drag is one change of a design, however long it takes.
  const tryChange = onCommit ? null : rehearse;
  const committed = useCommitted((text) => {
    setDragged(null);
    if (onCommit) onCommit(Number(text));
    else if (tryChange) onChange?.(Number(text));
  });
  const rest = () => {
    onTry?.(null);
    tryChange?.(null);
  };
  const share = max > min ? (shown - min) / (max - min) : 0;
  return (
    <span className={`ui-slider ${props.className ?? ''}`}>
      <input
        ref={committed}
        type="range"
        aria-label={label}
        aria-valuetext={format(shown)}
        min={min}
        max={max}
        step={step}
        value={shown}
        disabled={disabled}
        style={{ '--at': `${share * 100}%` } as CSSProperties}
        onChange={(event) => {
          const next = Number(event.target.value);
          if (onCommit || tryChange) setDragged(next);
          if (tryChange) tryChange(() => onChange?.(next));
          else onChange?.(next);
          onTry?.(next);
        }}
        onPointerUp={rest}
        // Who has come back to the beginning changes nothing, and isn't heard of.
        onLostPointerCapture={() => setDragged(null)}
        onKeyUp={rest}
        onBlur={rest}
      />
      {unit ? (
        <NumberField
          label={label}
          value={shown}
          {...{ min, max, step, unit, disabled }}
          decimals={props.decimals}
          leastDecimals={0}
          onCommit={onCommit ?? onChange ?? (() => {})}
          plain
          size="s"
        />
      ) : (
        <output>{format(shown)}</output>
      )}
    </span>
  );
}

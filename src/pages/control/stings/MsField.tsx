import { clamp } from '#common/lib/clamp.ts';
import { readNumber } from '../../core/texts/numbers.ts';
import { useDecimalComma, useTranslate } from '../../core/texts/useTranslate.ts';
import { TextField } from '../../core/ui/TextField.tsx';

interface Props {
  label: string;
  value: number | undefined;
  unit: string;
  max?: number;
  /** Of the arrow keys. */
  step?: number;
  placeholder?: string;
  /** Hears fractions, too: what is typed as "1.5". */
  takesParts?: boolean;
  onChange: (value: number | undefined) => void;
}

/** A whole number from 0 that may be left out. */
export function OptionalNumber(props: Props) {
  const { label, value, unit, max = Infinity, step = 10, placeholder, takesParts, onChange } = props;
  const decimalComma = useDecimalComma();
  const stepBy = (field: HTMLInputElement, by: number) => {
    const number = readNumber(field.value, decimalComma, unit) ?? 0;
    // What is being typed is stored first, so that the field shows the step.
    field.blur();
    field.focus();
    onChange(clamp(Math.round(number + by), 0, max));
  };
  return (
    <TextField
      className="stg-number"
      size="s"
      label={label}
      unit={unit}
      inputMode="numeric"
      placeholder={placeholder}
      value={value === undefined ? '' : String(value)}
      onKeyDown={(event) => {
        if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
        event.preventDefault();
        stepBy(event.currentTarget, event.key === 'ArrowUp' ? step : -step);
      }}
      onCommit={(text) => {
        const number = readNumber(text, decimalComma, unit);
        const typed = number !== null && !takesParts ? Math.round(number) : number;
        onChange(typed === null || typed < 0 ? undefined : Math.min(max, typed));
      }}
    />
  );
}

interface LeadProps {
  label: string;
  title?: string;
  /** Undefined: as usual. */
  value: number | undefined;
  /** What stands there while none is set; it then may be left out. */
  placeholder?: string;
  onChange: (ms: number | undefined) => void;
}

/** A time as crews say it: seconds, and milliseconds beside them. */
export function LeadField({ label, title, value, placeholder, onChange }: LeadProps) {
  const t = useTranslate();
  const unset = placeholder === undefined ? 0 : undefined;
  const seconds = value === undefined ? undefined : Math.floor(value / 1000);
  const rest = value === undefined ? undefined : value % 1000;
  return (
    <div className="ui-line" title={title}>
      <span>{label}</span>
      <span className="stg-set">
        <OptionalNumber
          label={`${label}: ${t('control.stings.unit.s')}`}
          unit={t('control.stings.unit.s')}
          step={1}
          takesParts
          value={seconds}
          {...(placeholder !== undefined && { placeholder })}
          onChange={(next = unset) => {
            if (next === undefined) return onChange(undefined);
            // Who types a part of a second means the whole time.
            onChange(Number.isInteger(next) ? next * 1000 + (rest ?? 0) : Math.round(next * 1000));
          }}
        />
        <OptionalNumber
          label={`${label}: ${t('control.stings.unit.ms')}`}
          unit={t('control.stings.unit.ms')}
          max={999}
          value={rest}
          onChange={(next = 0) => onChange((seconds ?? 0) * 1000 + next)}
        />
      </span>
    </div>
  );
}

import { useTranslate } from '../../core/texts/useTranslate.ts';
import { readNumber } from '../../core/ui/readNumber.ts';
import { TextField } from '../../core/ui/TextField.tsx';

interface Props {
  label: string;
  value: number | undefined;
  unit: string;
  max?: number;
  placeholder?: string;
  onChange: (value: number | undefined) => void;
}

/** A whole number from 0 that may be left out. */
export function OptionalNumber({ label, value, unit, max = Infinity, placeholder, onChange }: Props) {
  return (
    <TextField
      className="stg-number"
      size="s"
      label={label}
      unit={unit}
      inputMode="numeric"
      placeholder={placeholder}
      value={value === undefined ? '' : String(value)}
      onCommit={(text) => {
        const number = readNumber(text, unit);
        onChange(number === null || number < 0 ? undefined : Math.min(max, Math.round(number)));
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
          value={seconds}
          {...(placeholder !== undefined && { placeholder })}
          onChange={(next = unset) => onChange(next === undefined ? undefined : next * 1000 + (rest ?? 0))}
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

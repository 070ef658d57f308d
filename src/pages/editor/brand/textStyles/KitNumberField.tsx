import { NumberField } from '../../../core/ui/NumberField.tsx';
import { type TextStyleNumber, textStyleNumbers } from './updateTextStyle.ts';

interface Props {
  label?: string;
  field: TextStyleNumber;
  value: number | undefined;
  /** What holds without a value; absent where there has to be one. */
  usual?: string;
  /** Undefined takes it away. */
  onCommit: (value: number | undefined) => void;
}

/** A measure of letters. Sums are worked out: "24*1.5". */
export function KitNumberField({ label, field, value, usual, onCommit }: Props) {
  return (
    <NumberField
      plain
      unit="px"
      {...textStyleNumbers[field]}
      {...(label !== undefined && { label })}
      leastDecimals={0}
      value={value ?? null}
      {...(usual !== undefined && { placeholder: usual, onClear: () => onCommit(undefined) })}
      onCommit={onCommit}
    />
  );
}

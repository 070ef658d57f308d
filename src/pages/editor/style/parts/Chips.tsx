import { Chip } from '../../../core/ui/Chip.tsx';
import './parts.css';

interface Props {
  label: string;
  value: string;
  options: readonly { readonly value: string; readonly label: string }[];
  onChange: (value: string) => void;
}

/** One of a few words, all of them in sight. */
export function Chips({ label, value, options, onChange }: Props) {
  return (
    <fieldset className="pt-chips" aria-label={label}>
      <span aria-hidden="true">{label}</span>
      {options.map((option) => (
        <Chip key={option.value} on={option.value === value} onPress={() => onChange(option.value)}>
          {option.label}
        </Chip>
      ))}
    </fieldset>
  );
}

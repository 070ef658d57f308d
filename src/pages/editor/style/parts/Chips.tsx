import { useTriedChoices } from '../../../core/ui/rehearsal.ts';
import './parts.css';

interface Props {
  label: string;
  value: string;
  options: readonly { readonly value: string; readonly label: string }[];
  onChange: (value: string) => void;
}

/** One of a few words, all of them in sight; each shows what it would do while the pointer rests on it. */
export function Chips({ label, value, options, onChange }: Props) {
  const { bind } = useTriedChoices(onChange, true);
  return (
    <fieldset className="pt-chips" aria-label={label}>
      <span aria-hidden="true">{label}</span>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          className={`ui-chip ${option.value === value ? 'on' : ''}`}
          aria-pressed={option.value === value}
          {...bind(option.value, option.label, option.value)}
        >
          {option.label}
        </button>
      ))}
    </fieldset>
  );
}

import './ui.css';
import './uiTexts.ts';
import type { ReactNode } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';

interface ChipProps {
  on?: boolean;
  onPress: () => void;
  disabled?: boolean;
  children: ReactNode;
}

/** A word that can be pressed: filters, tags to pick. */
export function Chip({ on, onPress, disabled, children }: ChipProps) {
  return (
    <button
      type="button"
      className={`ui-chip ${on ? 'on' : ''}`}
      aria-pressed={on}
      disabled={disabled}
      onClick={onPress}
    >
      {children}
    </button>
  );
}

/** A picked word with a cross that takes it out. */
export function RemovableChip({ label, onRemove }: { label: string; onRemove: () => void }) {
  const t = useTranslate();
  return (
    <span className="ui-chip">
      {label}
      <button
        type="button"
        className="ui-chip-x"
        aria-label={`${label}: ${t('ui.remove')}`}
        onClick={onRemove}
      >
        <Icon name="x" size={12} />
      </button>
    </span>
  );
}

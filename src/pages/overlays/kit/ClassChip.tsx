import { useHideClass } from '../../core/frame/useHideClass.ts';

interface Props {
  name: string | null | undefined;
  className?: string;
  slot?: string;
}

/** The class by its word, on its colour `--cls`; absent where the field has only one. */
export function ClassChip({ name, className, slot = 'classChip' }: Props) {
  const text = name?.trim();
  if (useHideClass() || !text) return null;
  return (
    <span className={className ? `air-chip ${className}` : 'air-chip'} data-slot={slot}>
      {text}
    </span>
  );
}

import { useClassWord } from './useClassWord.ts';

interface Props {
  name: string | null | undefined;
  /** More are cut off. */
  letters?: number;
  className?: string;
  slot?: string;
}

/** The class by its word, on its colour `--cls`; absent where the field has only one. */
export function ClassChip({ name, letters, className, slot = 'classChip' }: Props) {
  const text = useClassWord(letters)(name);
  if (!text) return null;
  return (
    <span className={className ? `air-chip ${className}` : 'air-chip'} data-slot={slot}>
      {text}
    </span>
  );
}

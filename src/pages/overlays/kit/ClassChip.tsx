import { FittedText } from './FittedText.tsx';
import { useClassWord } from './useClassWord.ts';

interface Props {
  name: string | null | undefined;
  /** More are cut off. */
  letters?: number;
  /** Px for the word, in which wide letters are set smaller; `size`: theirs, where they have room. */
  room?: number;
  size?: number;
  className?: string;
  slot?: string;
}

/** The class by its word, on its colour `--cls`; absent where the field has only one. */
export function ClassChip({ name, letters, room, size, className, slot = 'classChip' }: Props) {
  const text = useClassWord(letters)(name);
  if (!text) return null;
  return (
    <span className={className ? `air-chip ${className}` : 'air-chip'} data-slot={slot}>
      {room ? <FittedText text={text} room={room} size={size} className="" /> : text}
    </span>
  );
}

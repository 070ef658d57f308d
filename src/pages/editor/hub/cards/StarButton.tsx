/*
 * Draws a star as a toggle, filled while set; the state belongs to the owner, and a click just
 * calls onToggle.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FilledIcon, Icon } from '../../../core/ui/Icon.tsx';

interface Props {
  name: string;
  starred: boolean;
  onToggle: () => void;
}

export function StarButton({ name, starred, onToggle }: Props) {
  const t = useTranslate();
  // The label says what a click will do, while aria-pressed tells the present state.
  const label = t(starred ? 'control.studio.star.remove' : 'control.studio.star.add', { name });
  return (
    <button
      type="button"
      className={`ui-btn s quiet i hub-star ${starred ? 'set' : ''}`}
      aria-pressed={starred}
      aria-label={label}
      title={label}
      onClick={onToggle}
    >
      {starred ? <FilledIcon name="star" size={14} /> : <Icon name="star" size={14} />}
    </button>
  );
}

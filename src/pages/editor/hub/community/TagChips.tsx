/*
 * Draws a row of chips for the community tags and hands the parent a new list of chosen ones on a
 * press, keeping no selection of its own.
 */
import { useRef } from 'react';
import { communityCategories } from '#common/domain/community.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Chip } from '../../../core/ui/Chip.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { tagLabel } from './CommunityCard.tsx';

interface Props {
  label: string;
  chosen: readonly string[];
  onChange: (chosen: readonly string[]) => void;
  /**
   * Without it there is no limit to how many can be chosen.
   */
  max?: number;
}

export function TagChips({ label, chosen, onChange, max = Number.POSITIVE_INFINITY }: Props) {
  const t = useTranslate();
  const group = useRef<HTMLDivElement>(null);
  const keys = useArrowKeys(group);
  const toggle = (tag: string) => {
    // Taking off comes before the limit: with `max` 3 and three chosen, a fourth tag does nothing,
    // yet a chosen one can still go.
    if (chosen.includes(tag)) onChange(chosen.filter((one) => one !== tag));
    else if (chosen.length < max) onChange([...chosen, tag]);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a line.
    <div ref={group} role="group" aria-label={label} className="cm-chips" {...keys}>
      {communityCategories.tags.map((tag) => (
        <Chip key={tag} on={chosen.includes(tag)} onPress={() => toggle(tag)}>
          {tagLabel(t, tag)}
        </Chip>
      ))}
    </div>
  );
}

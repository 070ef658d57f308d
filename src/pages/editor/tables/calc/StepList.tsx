/*
 * Lists the steps held at one member, with a button to remove each and one to add another. What a
 * step looks like is left to `child`, which gets its path; adding and removing hand a new array to
 * `onChange`.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { stepText } from '../../data/calc/calcLabels.ts';
import type { CalcNode } from '../../data/calc/nodes.ts';
import type { StepProps } from './step.ts';

interface Props extends Pick<StepProps, 'child'> {
  /** The member that holds them. */
  place: string;
  members: readonly CalcNode[];
  /**
   * At this count the remove buttons are disabled, as the add button is at `most`.
   */
  least: number;
  most: number;
  /** What is added. */
  next: CalcNode;
  onChange: (members: readonly CalcNode[]) => void;
}

/** Steps of which there may be more or fewer. */
export function StepList({ place, members, least, most, next, onChange, child }: Props) {
  const t = useTranslate();
  // Paths count from 0 and labels from 1: the third member of `parts` has the path `parts.2` and
  // the number 3.
  return (
    <>
      {members.map((_, index) => (
        <div key={index} className="calc-part">
          {child(`${place}.${index}`, stepText('part', t, { n: index + 1 }))}
          <Button
            size="s"
            kind="quiet"
            icon="x"
            label={stepText('removePart', t, { n: index + 1 })}
            disabled={members.length <= least}
            onClick={() => onChange(members.toSpliced(index, 1))}
          />
        </div>
      ))}
      <div>
        <Button
          size="s"
          icon="plus"
          disabled={members.length >= most}
          onClick={() => onChange([...members, next])}
        >
          {stepText('addPart', t)}
        </Button>
      </div>
    </>
  );
}

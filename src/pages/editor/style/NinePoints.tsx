import { useRef } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useLabel } from '../../core/ui/lineContext.ts';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import './styleTexts.ts';
import './style.css';

interface Props<P extends string> {
  /** Its name, where no `Line` gives one. */
  label?: string;
  value: P;
  /** From the top left to the bottom right. */
  points: readonly P[];
  onChange: (point: P) => void;
}

/** One of the nine points of a box. */
export function NinePoints<P extends string>({ value, points, onChange, ...props }: Props<P>) {
  const t = useTranslate();
  const label = useLabel(props.label);
  const group = useRef<HTMLFieldSetElement>(null);
  const { bind } = useTriedChoices(onChange, true);
  return (
    <fieldset ref={group} className="sty-pivot" aria-label={label} {...useArrowKeys(group, 'grid')}>
      {points.map((point) => {
        const name = t(`control.builder.visual.pivot.${inWords(point)}`);
        return (
          <button
            key={point}
            type="button"
            className={point === value ? 'on' : ''}
            aria-label={name}
            aria-pressed={point === value}
            title={name}
            {...bind(point, name)}
          />
        );
      })}
    </fieldset>
  );
}

/** "topLeft" and "top-left" are the same point. */
const inWords = (point: string) => point.replace(/[A-Z]/, (letter) => `-${letter.toLowerCase()}`);

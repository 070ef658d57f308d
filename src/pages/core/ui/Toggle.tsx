import './ui.css';
import './uiTexts.ts';
import type { ComponentProps } from 'react';
import { useTranslate } from '../texts/useTranslate.ts';
import { useLabel } from './lineContext.ts';
import { useTriedChoices } from './rehearsal.ts';
import { Turns } from './Turns.tsx';

interface Props extends Omit<ComponentProps<'button'>, 'onChange'> {
  /** Its name, where neither a `Line` nor its words give one. */
  label?: string;
  on: boolean;
  onChange: (on: boolean) => void;
  /** In place of "Off" and "On". */
  words?: readonly [off: string, on: string];
  /** Shows what it would do while the pointer rests on it: for changes of a design. */
  tries?: boolean;
}

/** Switches something that works at once; the word beside it says the state. */
export function Toggle({ label, on, onChange, words, tries, className = '', ...rest }: Props) {
  const t = useTranslate();
  const name = useLabel(label);
  const { bind } = useTriedChoices(onChange, tries);
  return (
    <button
      type="button"
      className={`ui-toggle ${on ? 'on' : ''} ${className}`}
      aria-pressed={on}
      aria-label={words && label === undefined ? undefined : name || undefined}
      {...(tries ? bind(!on, name) : { onClick: () => onChange(!on) })}
      {...rest}
    >
      <i />
      <Turns words={words ?? [t('ui.off'), t('ui.on')]} now={on ? 1 : 0} />
    </button>
  );
}

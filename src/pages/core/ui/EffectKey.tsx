import './ui.css';
import { type ReactNode, useState } from 'react';
import { Button } from './Button.tsx';
import type { IconName } from './icons.ts';
import { useBriefState } from './useBriefState.ts';

const SURE_MS = 3000;
const DONE_MS = 1500;

interface Props {
  icon: IconName;
  words: string;
  /** What a press sends or shows. A change of it takes the first press back. */
  effect: string;
  /** It is a line of code, not words. */
  isCode?: boolean;
  /** A grave step: only a second press within three seconds takes it. "Press again → #88". */
  sureWords?: string;
  /** Shows a tick for a moment once it is done. Before that is over it takes no second press for the same effect. */
  ticks?: boolean;
  /** Switched on. */
  on?: boolean;
  disabled?: boolean;
  /** Hears the effect that the operator saw when he pressed. A promise tells whether it was done, as true or false. */
  onPress: (effect: string) => unknown;
  /** At the right end: what it takes, what became of it, tools. */
  children?: ReactNode;
}

/** A key, and beside it what it does. */
export function EffectKey(props: Props) {
  const { icon, words, effect, isCode, sureWords, ticks, on, disabled, onPress, children } = props;
  const [asked, ask] = useBriefState<string | null>(null, SURE_MS);
  const [done, setDone] = useBriefState<string | null>(null, DONE_MS);
  const [underway, setUnderway] = useState<readonly string[]>([]);
  const isDone = done === effect;
  const isBusy = isDone || underway.includes(effect);
  const isSure = asked !== null && asked === effect;
  const press = () => {
    if (isBusy) return;
    if (sureWords && !isSure) return ask(effect);
    ask(null);
    const outcome = onPress(effect);
    if (!ticks) return;
    if (!(outcome instanceof Promise)) return setDone(effect);
    setUnderway((others) => [...others, effect]);
    void outcome.then((isOk: boolean) => {
      setUnderway((all) => all.filter((one) => one !== effect));
      if (isOk) setDone(effect);
    });
  };
  return (
    <div className={`ui-effect ${children ? 'has-end' : ''}`}>
      <Button
        icon={icon}
        className={`ui-effect-key ${sureWords ? 'grave' : ''} ${isSure ? 'sure' : ''}`}
        on={on}
        disabled={disabled}
        aria-disabled={isBusy || undefined}
        onClick={press}
        onBlur={() => ask(null)}
      >
        <span className="ui-cut">{isSure ? sureWords : words}</span>
        {isDone && <span aria-hidden="true">✓</span>}
      </Button>
      <span className={`ui-effect-line ui-cut ${isCode ? 'code' : ''}`} title={effect}>
        {effect}
      </span>
      {children && <span className="ui-effect-end">{children}</span>}
    </div>
  );
}

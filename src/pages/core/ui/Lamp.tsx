import './ui.css';
import './uiTexts.ts';
import type { ComponentProps, ReactNode } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import { inTwoLines } from './inTwoLines.ts';
import { useSteadyPress } from './useSteadyPress.ts';

/**
 * Whether viewers see a thing: `ready` comes by itself, `next` is lined up in the preview, `wait` misses something,
 * `warn` can't show, `hidden` is left out by the layout.
 */
export type LampState = 'off' | 'ready' | 'air' | 'next' | 'wait' | 'warn' | 'hidden';

export function Lamp({ state }: { state: LampState }) {
  if (state === 'hidden') return <Icon name="eye-off" size={14} className="ui-lamp-hidden" />;
  return <i className={`ui-lamp ${state}`} />;
}

/** A colour never speaks alone. */
function lampWord(t: Translate, state: LampState): string {
  const words: Readonly<Record<LampState, string>> = {
    off: t('ui.lamp.off'),
    ready: t('ui.lamp.ready'),
    air: t('ui.lamp.air'),
    next: t('ui.lamp.next'),
    wait: t('ui.lamp.wait'),
    warn: t('ui.lamp.warn'),
    hidden: t('ui.lamp.hidden'),
  };
  return words[state];
}

interface CueProps extends ComponentProps<'button'> {
  state: LampState;
  label: string;
  /** `key` for quick cues, `cell` for boards with the state in a second line, `camera` for tiles. */
  shape?: 'key' | 'cell' | 'camera';
  /** In place of the state's word: why it waits. A key reads out only a text. */
  note?: ReactNode;
  /** Viewers' attention is wanted: the head blinks. */
  flash?: boolean;
}

/** Puts something on air, or takes it off. */
export function CueKey({
  state,
  label,
  shape = 'key',
  note,
  flash,
  className = '',
  onClick,
  ...rest
}: CueProps) {
  const t = useTranslate();
  const word = note ?? lampWord(t, state);
  // Switched on, whether viewers see it yet or not: the next press takes it off.
  const { 'aria-pressed': isOn = state !== 'off' && state !== 'next' } = rest;
  // Cameras cut by themselves, but a press on one always leads there.
  const press = useSteadyPress(shape !== 'camera' && isOn === true, onClick);
  return (
    <button
      type="button"
      className={`ui-cue ${shape} ${state} ${flash ? 'flash' : ''} ${className}`}
      aria-pressed={isOn}
      aria-description={shape === 'cell' || typeof word !== 'string' ? undefined : word}
      {...rest}
      onClick={press}
    >
      <span className="ui-cue-head">
        <Lamp state={state} />
      </span>
      <span className="ui-cue-text">
        <b>{shape === 'key' ? inTwoLines(label) : label}</b>
        {shape === 'cell' && <small>{word}</small>}
      </span>
    </button>
  );
}

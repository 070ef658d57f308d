import './ui.css';
import './uiTexts.ts';
import type { KeyboardEvent, ReactNode } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import { writeNumber } from '../texts/numbers.ts';
import { useDecimalComma, useTranslate } from '../texts/useTranslate.ts';
import { Icon } from './Icon.tsx';
import { useIsSmallLine, useLabel, useSize } from './lineContext.ts';
import { Message } from './Message.tsx';
import { isUnfinishedFormula, parseFormula } from './parseFormula.ts';
import { roundTo } from './roundTo.ts';
import { useDraft } from './useDraft.ts';

interface Props {
  /** Its name, where no `Line` gives one. */
  label?: string;
  /** Null where none is set. */
  value: number | null;
  min?: number;
  max?: number;
  step?: number;
  decimals?: number;
  /** Of those that are always written, even when they are 0. */
  leastDecimals?: number;
  unit?: string;
  /** Hears each new value once, within the bounds. False: it couldn't be stored, and stays typed. */
  onCommit: (value: number) => unknown;
  /** For a field that stands for several values which differ: a step changes each of them. */
  onStep?: (by: number) => void;
  /** The field may be emptied. */
  onClear?: () => void;
  /** What holds while none is set. */
  placeholder?: string;
  size?: 's' | 'm';
  /** Without buttons, as in small lines: the arrow keys step. */
  plain?: boolean;
  /** A letter or an icon in front of a plain field. */
  mark?: ReactNode;
  /** Names of the two buttons, where the label doesn't do. */
  lessLabel?: string;
  moreLabel?: string;
  disabled?: boolean;
  className?: string;
}

export function NumberField(props: Props) {
  const { value, min = -Infinity, max = Infinity, step = 1, decimals = 0, unit, onCommit, onClear } = props;
  const { leastDecimals = decimals } = props;
  const { disabled, className = '' } = props;
  // Its line may say the same.
  const mark = props.mark === useLabel(undefined) ? undefined : props.mark;
  const isInSmallLine = useIsSmallLine();
  const plain = props.plain ?? isInSmallLine;
  const label = useLabel(props.label);
  const size = useSize(props.size);
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  const digits = { least: leastDecimals, most: decimals };
  const written = (number: number | null) =>
    number === null ? '' : writeNumber(number, decimalComma, digits);
  const commit = (next: number) => {
    const bounded = roundTo(clamp(next, min, max), decimals);
    return bounded === value ? undefined : onCommit(bounded);
  };
  /** Also of a sum: "120+16". */
  const read = (text: string) => parseFormula(text.replace(unit ?? '', ''), decimalComma);
  const draft = useDraft(
    (text) => {
      if (onClear && text.trim() === '') return value === null ? undefined : onClear();
      const number = read(text);
      // What can't be read waits to be mended; an emptied field shows again what holds.
      return number === null ? text.trim() === '' : commit(number);
    },
    { leaves: true, keepsUnsent: true },
  );
  const typed = draft.typed === null ? null : read(draft.typed);
  const stepBy = (steps: number) => {
    draft.drop();
    if (props.onStep && typed === null) return props.onStep(steps * step);
    commit((typed ?? value ?? (Number.isFinite(min) ? min : 0)) + steps * step);
  };

  let wrong: string | null = null;
  if (draft.typed && typed === null && !isUnfinishedFormula(draft.typed)) wrong = t('ui.number.wrong');
  else if (typed !== null && typed > max)
    wrong = t('ui.number.atMost', { value: withUnit(written(max), unit) });
  else if (typed !== null && typed < min)
    wrong = t('ui.number.atLeast', { value: withUnit(written(min), unit) });
  else if (draft.isUnsent) wrong = t('ui.unsent');

  const input = (
    <label>
      <input
        role="spinbutton"
        aria-label={label}
        aria-valuenow={value ?? undefined}
        aria-valuemin={Number.isFinite(min) ? min : undefined}
        aria-valuemax={Number.isFinite(max) ? max : undefined}
        aria-valuetext={value === null ? props.placeholder : withUnit(written(value), unit)}
        aria-invalid={wrong ? true : undefined}
        inputMode="decimal"
        autoComplete="off"
        placeholder={props.placeholder}
        value={draft.typed ?? written(value)}
        disabled={disabled}
        onFocus={(event) => event.target.select()}
        {...draft.field}
        onKeyDown={(event: KeyboardEvent<HTMLInputElement>) => {
          const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key];
          if (!direction) return draft.field.onKeyDown(event);
          event.preventDefault();
          stepBy(direction * (event.shiftKey ? 10 : 1));
        }}
      />
      {unit && <span className="ui-unit">{unit}</span>}
    </label>
  );
  return (
    <span className={`ui-input ui-num-box ${className}`}>
      <span
        className={`ui-well ui-num ${size} ${plain ? 'plain' : ''} ${wrong ? 'bad' : ''} ${disabled ? 'off' : ''}`}
      >
        {plain && mark && <span className="ui-mark">{mark}</span>}
        {!plain && (
          <StepButton
            icon="minus"
            label={props.lessLabel ?? `${label}: ${t('ui.less')}`}
            disabled={disabled || (value !== null && value <= min)}
            onStep={() => stepBy(-1)}
          />
        )}
        {input}
        {!plain && (
          <StepButton
            icon="plus"
            label={props.moreLabel ?? `${label}: ${t('ui.more')}`}
            disabled={disabled || (value !== null && value >= max)}
            onStep={() => stepBy(1)}
          />
        )}
      </span>
      {wrong && <Message floats>{wrong}</Message>}
    </span>
  );
}

interface StepProps {
  icon: 'minus' | 'plus';
  label: string;
  disabled?: boolean;
  onStep: () => void;
}

/** Left out of the Tab key's way: the arrow keys of the field do the same. */
function StepButton({ icon, label, disabled, onStep }: StepProps) {
  return (
    <button type="button" tabIndex={-1} aria-label={label} disabled={disabled} onClick={onStep}>
      <Icon name={icon} size={14} />
    </button>
  );
}

/** A narrow space that never breaks stands between a number and its unit. */
function withUnit(text: string, unit: string | undefined): string {
  return unit ? `${text}\u202f${unit}` : text;
}

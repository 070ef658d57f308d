// The kinds of lines in which a property of a part is set: a colour, a length, a choice, an effect with its amount.
import type { ReactNode } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { KitColourField } from '../KitColourField.tsx';
import type { PartPatch, PartStyle } from './partStyle.ts';
import './parts.css';

interface LineProps {
  /**
   * Last piece of the text key, so each name used needs a text under control.te.slot.prop.
   */
  name: string;
  /**
   * True for a declared value, even one equal to the theme's. Otherwise an empty element stands
   * where the reset key would be.
   */
  isSet: boolean;
  onReset: () => void;
  children: ReactNode;
}

/** A property with its way back to what the theme says. */
export function PropertyLine({ name, isSet, onReset, children }: LineProps) {
  const t = useTranslate();
  const label = t(`control.te.slot.prop.${name}`);
  return (
    <Line label={label} size="s" className={`pt-line ${isSet ? 'is-set' : ''}`}>
      {children}
      {isSet ? <ResetKey label={label} onReset={onReset} /> : <i className="pt-room" />}
    </Line>
  );
}

/**
 * The name picks the label, while css is the property that is read. Without a patch function it is
 * also the only one written.
 */
interface ValueProps {
  part: PartStyle;
  name: string;
  css: string;
  /** What else has to change with it. */
  patch?: (value: string | undefined) => PartPatch;
}

/**
 * Shows the declared colour, else the drawn one. An empty commit becomes undefined and so removes
 * the declaration. A trial of null is handed on as null instead of going through patch, since it
 * ends the trial.
 */
export function ColourLine({ part, name, css, patch = (value) => ({ [css]: value }) }: ValueProps) {
  const declared = part.declared[css];
  return (
    <PropertyLine name={name} isSet={declared !== undefined} onReset={() => part.set(patch(undefined))}>
      <KitColourField
        value={declared ?? part.drawn[css] ?? ''}
        transparent
        onCommit={(colour) => part.set(patch(colour || undefined), css)}
        onTry={(colour) => part.tryOut?.(colour === null ? null : patch(colour))}
      />
    </PropertyLine>
  );
}

interface PxProps extends ValueProps {
  min?: number;
  max?: number;
  step?: number;
}

/**
 * A drawn length fills the field while nothing is declared, but does not count as set. Commits
 * carry the property as their mark, so several in a row are one step.
 */
export function PxLine({ part, name, css, min = 0, max = 200, step = 1, patch }: PxProps) {
  // The reset uses the same function with undefined, so whatever a patch adds to the length is
  // removed along with it.
  const write = patch ?? ((value) => ({ [css]: value }));
  const declared = part.declared[css];
  // A step of 0.1 shows one decimal; a step of 1 shows none, so a drawn 13.6px appears as 14.
  const decimals = step < 1 ? 1 : 0;
  return (
    <PropertyLine name={name} isSet={declared !== undefined} onReset={() => part.set(write(undefined))}>
      <NumberField
        value={rounded(pixels(declared ?? part.drawn[css]), decimals)}
        min={min}
        max={max}
        step={step}
        decimals={decimals}
        unit="px"
        onCommit={(value) => part.set(write(`${value}px`), css)}
      />
    </PropertyLine>
  );
}

/** Of "0px 4px" the first; 0 for a word. */
function pixels(css: string | undefined): number {
  // The number may stand anywhere in the text, which lets blur(6px) give 6. A missing value gives
  // 0, as a word such as normal does.
  return Number(/-?[\d.]+/.exec(css ?? '')?.[0] ?? 0);
}

function rounded(value: number, decimals: number): number {
  // Going through text and back drops idle zeros: 2 becomes "2.0" and then 2 again.
  return Number(value.toFixed(decimals));
}

interface ChoiceProps {
  part: PartStyle;
  name: string;
  css: string;
  /** What stands for the theme's own. */
  usual: string;
  options: readonly { readonly value: string; readonly label: string }[];
}

export function ChoiceLine({ part, name, css, usual, options }: ChoiceProps) {
  const declared = part.declared[css];
  // A declared value that is not among the options gets an entry of its own below, so that the
  // list can show it under its own text.
  const isListed = declared === undefined || options.some(({ value }) => value === declared);
  return (
    <PropertyLine name={name} isSet={declared !== undefined} onReset={() => part.set({ [css]: undefined })}>
      <Select
        value={declared ?? ''}
        options={[
          { value: '', label: usual },
          ...options,
          ...(isListed ? [] : [{ value: declared, label: declared }]),
        ]}
        onChange={(value) => part.set({ [css]: value || undefined })}
      />
    </PropertyLine>
  );
}

/**
 * The caller recognises the effect in the declared CSS and passes it as found. Its id has to be
 * one of those in effects, or the amount line stays away.
 */
interface EffectProps {
  part: PartStyle;
  name: string;
  css: string;
  /** Null: none of these, or none at all. */
  found: { readonly id: string; readonly amount: number } | null;
  effects: readonly {
    readonly id: string;
    readonly label: string;
    readonly min: number;
    readonly max: number;
    readonly usual: number;
    readonly step: number;
    readonly unit: string;
    /**
     * Must give text in which the caller can find the same effect and amount again.
     */
    readonly write: (amount: number) => string;
  }[];
}

/** One of several effects, and how much of it. */
export function EffectLines({ part, name, css, found, effects }: EffectProps) {
  const t = useTranslate();
  const declared = part.declared[css];
  // Undefined while nothing is recognised, which hides the amount line.
  const effect = effects.find(({ id }) => id === found?.id);
  // Offered just while something is declared that matches no effect, so such a value is shown
  // without being changed.
  const custom = { value: 'custom', label: t('control.builder.style.clip.custom') };
  // Only the amount field passes a mark, so its changes join into one step, while picking an
  // effect has none. Amounts are rounded to one decimal before they are written: 12.34 becomes
  // 12.3.
  const set = (value: string | undefined, mark?: string) => part.set({ [css]: value }, mark);
  return (
    <>
      <PropertyLine name={name} isSet={declared !== undefined} onReset={() => set(undefined)}>
        <Select
          value={found?.id ?? (declared === undefined ? '' : 'custom')}
          options={[
            { value: '', label: t('control.builder.style.clip.none') },
            ...effects.map(({ id, label }) => ({ value: id, label })),
            ...(declared !== undefined && !found ? [custom] : []),
          ]}
          onChange={(id) => {
            // A new effect starts at its usual amount, so blur begins as blur(4px). The custom
            // entry matches neither branch and leaves the declaration as it is.
            const chosen = effects.find((one) => one.id === id);
            if (chosen) set(chosen.write(chosen.usual));
            else if (id === '') set(undefined);
          }}
        />
      </PropertyLine>
      {effect && found && (
        <Line label={t('control.builder.style.clipAmount')} size="s" className="pt-line">
          <NumberField
            value={found.amount}
            min={effect.min}
            max={effect.max}
            step={effect.step}
            decimals={effect.step % 1 === 0 ? 0 : 1}
            leastDecimals={0}
            unit={effect.unit}
            onCommit={(amount) => set(effect.write(Math.round(amount * 10) / 10), css)}
          />
          <i className="pt-room" />
        </Line>
      )}
    </>
  );
}

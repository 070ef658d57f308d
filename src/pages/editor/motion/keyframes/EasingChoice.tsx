/*
 * Shows the named easings and one free curve as a row of buttons, each drawn as its curve, and
 * adds four number fields once the value is a curve. It keeps no value of its own: a pick or a
 * committed number goes out through `onChange`, and the lit button follows from the `value` that
 * comes back. Trying one out goes through `useChoicePreview`, which gets `onTry` just where the
 * caller passed one.
 */
import { useRef } from 'react';
import { type Easing, type EasingName, easings } from '#common/document/format/motion.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useChoicePreview } from '../../../core/ui/useChoicePreview.ts';
import { EasingCurve, easingCurves } from '../../style/motion/EasingCurve.tsx';
import '../motionTexts.ts';

interface Props {
  value: Easing | undefined;
  /** What counts without one. */
  usual: EasingName;
  onChange: (easing: Easing) => void;
  /** Shows the one under the pointer; null ends that. */
  onTry?: (easing: Easing | null) => void;
}

/**
 * 'curve' is no easing itself: it stands for four numbers, and the buttons put the present curve
 * or the ready-made one in its place before handing it on.
 */
const choices = [...easings, 'curve'] as const;
const pointKeys = [
  'control.studio.animate.kf.curve1',
  'control.studio.animate.kf.curve2',
  'control.studio.animate.kf.curve3',
  'control.studio.animate.kf.curve4',
];

/** A pace by its curve: one with a name, or one of one's own. */
export function EasingChoice({ value, usual, onChange, onTry }: Props) {
  const t = useTranslate();
  const group = useRef<HTMLFieldSetElement>(null);
  const easing = value ?? usual;
  // A string is a named easing, anything else the four numbers. Without a value `usual` counts,
  // which is a name, so `curve` is null and the number fields stay away.
  const curve = typeof easing === 'string' ? null : easing;
  const chosen = typeof easing === 'string' ? easing : 'curve';
  const { bind } = useChoicePreview<Easing>({ onApply: onChange, ...(onTry && { onTry }) });
  const label = t('control.studio.animate.kf.easing');
  const nameOf = (choice: (typeof choices)[number]) =>
    choice === 'curve'
      ? t('control.studio.animate.kf.ownCurve')
      : t(`control.studio.animate.easing.${choice}`);
  return (
    <>
      <div className="mo-easing">
        <span>{label}</span>
        <b>{nameOf(chosen)}</b>
        <fieldset ref={group} aria-label={label} {...useArrowKeys(group)}>
          {choices.map((choice) => (
            <button
              key={choice}
              type="button"
              className={choice === chosen ? 'on' : ''}
              aria-pressed={choice === chosen}
              aria-label={nameOf(choice)}
              title={nameOf(choice)}
              {...bind(choice === 'curve' ? (curve ?? easingCurves.curve) : choice, choice)}
            >
              <EasingCurve easing={choice === 'curve' ? (curve ?? easingCurves.curve) : choice} />
            </button>
          ))}
        </fieldset>
      </div>
      {curve && (
        <div className="mo-four">
          {curve.map((number, index) => (
            <NumberField
              key={index}
              size="s"
              plain
              label={t(pointKeys[index] ?? '')}
              mark={['X1', 'Y1', 'X2', 'Y2'][index]}
              value={number}
              // Time can't run backwards; the way may go past its ends.
              min={index % 2 === 0 ? 0 : -1}
              max={index % 2 === 0 ? 1 : 2}
              step={0.05}
              decimals={2}
              onCommit={(next) => {
                // `with` copies, so the value that came in stays as it was: [0.2, 0, 0, 1] with
                // 0.5 at index 1 gives [0.2, 0.5, 0, 1]. The copy is typed as a plain array, hence
                // the fallbacks that make four sure numbers of it.
                const [x1, y1, x2, y2] = curve.with(index, next);
                onChange([x1 ?? 0, y1 ?? 0, x2 ?? 1, y2 ?? 1]);
              }}
            />
          ))}
        </div>
      )}
    </>
  );
}

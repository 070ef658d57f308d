import type { CSSProperties } from 'react';
import type { SequencePlan } from '#common/document/sequence.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';

interface Props {
  plan: SequencePlan;
  /** What each step shows. */
  names: readonly string[];
}

/** Of the whole: a shorter step could not be seen. */
const LEAST_SHARE = 1 / 200;

/** All steps over the time that the sequence takes. */
export function StepStrip({ plan: { steps, totalMs }, names }: Props) {
  const t = useTranslate();
  const whole = Math.max(1, totalMs);
  return (
    <ol className="mo-strip">
      {steps.map(({ id, startMs, endMs }, index) => {
        const name = t('control.studio.sequence.stripBar', { n: index + 1, names: names[index] ?? '' });
        const place = {
          '--from': startMs / whole,
          '--share': Math.max(LEAST_SHARE, (endMs - startMs) / whole),
        } as CSSProperties;
        return (
          <li key={id} title={name}>
            <span>{index + 1}</span>
            <i>
              <b role="img" aria-label={name} style={place}>
                {names[index]}
              </b>
            </i>
          </li>
        );
      })}
    </ol>
  );
}

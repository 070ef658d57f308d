/*
 * Puts a colour control on a labelled line; everything but the label is passed on to
 * `ColourControl` unchanged.
 */
import type { ColourValue } from '#common/document/format/style.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { ColourControl } from '../../style/ColourControl.tsx';
import type { ColourProps } from '../../style/ColourPanel.tsx';

interface Props extends ColourProps {
  label: string;
  value: ColourValue;
}

export function EffectColour({ label, ...colour }: Props) {
  return (
    <Line label={label} size="s">
      <ColourControl {...colour} />
    </Line>
  );
}

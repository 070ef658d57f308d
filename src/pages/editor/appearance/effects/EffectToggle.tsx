import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';

interface Props {
  labelKey: string;
  tipKey?: string;
  on: boolean;
  onChange: (on: boolean) => void;
}

/** An effect that is there or not; what is set about it stands below. */
export function EffectToggle({ labelKey, tipKey, on, onChange }: Props) {
  const t = useTranslate();
  return (
    <Line label={t(labelKey)} tip={tipKey && t(tipKey)} size="s">
      <Toggle tries on={on} onChange={onChange} />
    </Line>
  );
}

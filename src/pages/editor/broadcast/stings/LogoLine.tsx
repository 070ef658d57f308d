/*
 * Draws a labelled select for the logo choice and holds no state: the value comes in and each pick
 * goes straight out through onChange. What a choice means for storage is left to the caller.
 */
import { STING_LOGOS } from '#common/domain/scene/stings/presets.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';

/**
 * Derived from the list, so a new entry there widens the type and appears as an option. It then
 * also needs a text under its own key.
 */
type Logo = (typeof STING_LOGOS)[number];

interface Props {
  value: Logo;
  tip?: string;
  onChange: (logo: Logo) => void;
}

/** Whose logo the sting carries. */
export function LogoLine({ value, tip, onChange }: Props) {
  const t = useTranslate();
  return (
    <Line size="s" label={t('control.studio.stings.logo')} tip={tip}>
      <Select
        value={value}
        options={STING_LOGOS.map((logo) => ({ value: logo, label: t(`control.studio.stings.logo.${logo}`) }))}
        onChange={onChange}
      />
    </Line>
  );
}

import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { nameOptions } from '../../core/ui/named.ts';
import { Select } from '../../core/ui/Select.tsx';
import './kitTexts.ts';

interface Props {
  label?: string;
  /** Id of a partner. */
  value: string | null;
  onChange: (partnerId: string | null) => void;
  /** For no partner. */
  noneLabel: string;
  disabled?: boolean;
}

/** One of the broadcast's partners. One that was removed stays chosen and is called so. */
export function PartnerSelect({ label, value, onChange, noneLabel, disabled }: Props) {
  const t = useTranslate();
  const partners = useSceneValue((config) => config.partners);
  const isMissing = value !== null && !partners.some(({ id }) => id === value);
  return (
    <Select
      label={label}
      value={value ?? ''}
      options={[
        { value: '', label: noneLabel },
        ...(isMissing ? [{ value, label: t('control.k.bandPartner.missing') }] : []),
        ...nameOptions(t, partners),
      ]}
      disabled={disabled}
      onChange={(id) => onChange(id || null)}
    />
  );
}

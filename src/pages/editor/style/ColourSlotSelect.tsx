/*
 * Offers the theme's colour keys in a drop-down, with an entry for none in front. The select deals
 * in strings, so an undefined value is shown as the empty entry, and choosing that entry reaches
 * the caller as undefined again.
 */
import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Select } from '../../core/ui/Select.tsx';
import './styleTexts.ts';

interface Props {
  label?: string;
  value: ThemeColourKey | undefined;
  onChange: (colour: ThemeColourKey | undefined) => void;
}

/** One of the theme's colours by its name, or none. */
export function ColourSlotSelect({ label, value, onChange }: Props) {
  const t = useTranslate();
  return (
    <Select
      label={label}
      value={value ?? ''}
      options={[
        { value: '', label: t('control.builder.style.slotNone') },
        ...themeColourTokens.map(({ key }) => ({ value: key, label: t(`control.themes.colour.${key}`) })),
      ]}
      onChange={(key) => onChange(key || undefined)}
    />
  );
}

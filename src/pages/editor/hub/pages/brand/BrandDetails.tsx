/*
 * Edits the short name, the season and the website of the brand in the look. The first two are
 * plain fields that write each change straight to the look, cut to the limits of the theme
 * document. The website goes through useLiveText instead, because a half-typed address is not yet
 * valid and has to stay visible with its error.
 */
import { isWebsite, themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Line } from '../../../../core/ui/Line.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import { useLiveText } from '../../../brand/useLiveText.ts';
import { setBrand } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../pagesTexts.ts';

const { brand: limits } = themeLimits;
/**
 * The literal types matter: field indexes both the limits and the brand, and each label with Ph
 * added must be the key of a placeholder text.
 */
const details = [
  { field: 'leagueShortName', label: 'control.studio.brand.shortName' },
  { field: 'season', label: 'control.studio.brand.season' },
] as const;

/** Null for what can't be stored. */
function readWebsite(typed: string): string | null {
  // Trimmed before it is measured, so blanks around a pasted address neither count towards the
  // limit nor get stored.
  const text = typed.trim();
  return text.length <= limits.website && isWebsite(text) ? text : null;
}

/** What graphics write where they have room for less, or for more. An empty field takes away what is on air. */
export function BrandDetails() {
  const t = useTranslate();
  const editor = useLookEditor();
  const brand = useLook((look) => look.brand) ?? {};
  return (
    <PanelSection title={t('control.studio.brand.details')} hint={t('control.studio.brand.details.hint')}>
      {details.map(({ field, label }) => (
        <Line key={field} label={t(label)}>
          <TextField
            wide
            data-stored
            placeholder={t(`${label}Ph`)}
            maxLength={limits[field]}
            value={brand[field] ?? ''}
            onChange={(text) => editor.edit(setBrand({ [field]: text.slice(0, limits[field]) }), field)}
          />
        </Line>
      ))}
      <Website />
    </PanelSection>
  );
}

function Website() {
  const t = useTranslate();
  const editor = useLookEditor();
  const stored = useLook((look) => look.brand?.website) ?? '';
  const field = useLiveText(stored, {
    read: readWebsite,
    store: (website) => editor.edit(setBrand({ website }), 'website'),
    keepsWrong: true,
  });
  // When the text is wrong, data-stored becomes undefined and not false, because React leaves out
  // an undefined attribute but would write false as text.
  return (
    <Line label={t('control.studio.brand.website')}>
      <TextField
        wide
        type="url"
        autoComplete="off"
        spellCheck={false}
        placeholder={t('control.studio.brand.websitePh')}
        value={field.text}
        data-stored={!field.isWrong || undefined}
        onChange={field.onChange}
        onBlur={field.onBlur}
        error={field.isWrong ? t('control.studio.brand.websiteWrong', { max: limits.website }) : null}
      />
    </Line>
  );
}

/*
 * Lets the operator choose a font for figures, or leave them in that of the texts, and shows a
 * sample in the font that results. That font is worked out from the look and its theme, then
 * loaded, and once measured it decides whether the hint warns that the figures are too wide.
 */
import { useEffect, useSyncExternalStore } from 'react';
import { defaultFontId, fontStack, goneFontName } from '#common/domain/themes/fonts.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { figureSize, onFontMeasured } from '../../../../core/theme/letterWidths.ts';
import { loadFont } from '../../../../core/theme/loadFont.ts';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { Select } from '../../../../core/ui/Select.tsx';
import { useFonts } from '../../../brand/useFonts.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../pagesTexts.ts';

/** Times and gaps may be set in a font of their own. */
export function NumberFont() {
  const t = useTranslate();
  const editor = useLookEditor();
  const { options } = useFonts();
  const own = useLook((look) => look.numberFontId) || '';
  const main = useLook((look) => look.fontId) || defaultFontId;
  const isChosen = useLook((look) => look.fontOverride ?? true) || own !== '';
  const theme = findTheme(useLook((look) => look.base) ?? '');
  // Own number font first, then the chosen text font, then the theme's. With fontOverride false,
  // no own font and a theme without figures, it is theme.font.
  const now = own || (isChosen ? main : (theme?.figures ?? theme?.font ?? main));
  useEffect(() => void loadFont(now), [now]);
  // Measuring follows loading, so the size is read again whenever a font has been measured.
  const size = useSyncExternalStore(onFontMeasured, () => figureSize(now, own ? 'numbers' : 'texts'));
  const isTooWide = isChosen && size === null;
  const fonts = options.map(({ id, label, custom }) => ({
    value: id,
    label: custom ? t('control.themes.fontCustomOption', { name: label }) : label,
  }));
  // A stored font that is no longer on offer gets an option of its own below; otherwise the select
  // would have no entry for its value.
  const isKnown = own === '' || fonts.some(({ value }) => value === own);
  const title = t('control.studio.brand.numberFont');
  const hint = t(
    isTooWide ? 'control.studio.brand.numberFont.tooWide' : 'control.studio.brand.numberFont.hint',
  );
  return (
    <PanelSection title={title} hint={hint}>
      <div className="bk-numbers">
        <Select
          label={title}
          value={own}
          options={[
            { value: '', label: t('control.studio.brand.numberFont.asTexts') },
            ...(isKnown ? [] : [{ value: own, label: goneFontName(own) }]),
            ...fonts,
          ]}
          onChange={(id) =>
            editor.edit(({ numberFontId: _, ...look }) => (id ? { ...look, numberFontId: id } : look))
          }
        />
        <span aria-hidden="true" style={{ fontFamily: fontStack(now) }}>
          1:35.673 +0.412 204
        </span>
      </div>
    </PanelSection>
  );
}

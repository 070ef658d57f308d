import './brandTexts.ts';
import './brand.css';
import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useLook, useLookEditor } from '../look/lookEditor.ts';
import { UploadedFonts } from './UploadedFonts.tsx';
import { useFonts } from './useFonts.ts';

/** The font of all graphics. */
export function FontFields() {
  const t = useTranslate();
  const editor = useLookEditor();
  const { options, uploaded, refresh } = useFonts();
  const fontId = useLook((look) => look.fontId) || defaultFontId;
  const isEverywhere = useLook((look) => look.fontOverride ?? true);
  const all = options.map(({ id, label, custom }) => ({
    value: id,
    label: custom ? t('control.themes.fontCustomOption', { name: label }) : label,
  }));
  // One that was deleted is still named.
  const shown = all.some(({ value }) => value === fontId) ? all : [{ value: fontId, label: fontId }, ...all];
  return (
    <PanelSection title={t('control.themes.font')} hint={t('control.te.fontHint')}>
      <Select
        label={t('control.themes.font')}
        value={fontId}
        options={shown}
        // Every theme has a font of its own: without the second one the choice would show nowhere.
        onChange={(id) => editor.edit({ fontId: id, fontOverride: true }, 'font')}
      />
      <Check checked={isEverywhere} onChange={(on) => editor.edit({ fontOverride: on })}>
        {t('control.themes.fontAllThemes')}
      </Check>
      <UploadedFonts fonts={uploaded} refresh={refresh} />
    </PanelSection>
  );
}

import './brandTexts.ts';
import './brand.css';
import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useLook, useLookEditor } from '../look/lookEditor.ts';
import { FontList } from '../style/FontList.tsx';
import { UploadedFonts } from './UploadedFonts.tsx';
import { useFonts } from './useFonts.ts';

/** The font of all graphics. */
export function FontFields() {
  const t = useTranslate();
  const editor = useLookEditor();
  const { options, uploaded, refresh } = useFonts();
  const own = useLook((look) => look.fontId) || defaultFontId;
  const isEverywhere = useLook((look) => look.fontOverride ?? true);
  const themeFont = findTheme(useLook((look) => look.base) ?? '')?.font;
  const fontId = isEverywhere ? own : (themeFont ?? own);
  // One that was deleted is still named.
  const gone = options.some(({ id }) => id === fontId) ? [] : [{ id: fontId, label: fontId, custom: false }];
  // Every theme has a font of its own: without the second one the choice would show nowhere.
  const choose = (id = fontId) => editor.edit({ fontId: id, fontOverride: true }, 'font');
  return (
    <PanelSection title={t('control.themes.font')} hint={t('control.te.fontHint')}>
      <FontList
        label={t('control.themes.font')}
        value={fontId}
        options={[...gone, ...options]}
        usual={null}
        onChange={choose}
        onTry={(choice) => editor.rehearse(choice && (() => choose(choice.fontId)))}
      />
      <Check
        tries
        checked={isEverywhere}
        // Who takes it back has the font again that was chosen before.
        onChange={(on) =>
          on ? choose(own === defaultFontId ? fontId : own) : editor.edit({ fontOverride: false })
        }
      >
        {t('control.themes.fontAllThemes')}
      </Check>
      <UploadedFonts fonts={uploaded} refresh={refresh} />
    </PanelSection>
  );
}

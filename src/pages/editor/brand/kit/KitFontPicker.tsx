import { useEffect } from 'react';
import { defaultFontId, fontStack } from '#common/domain/themes/fonts.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { FontList } from '../../style/FontList.tsx';
import { UploadedFonts } from '../UploadedFonts.tsx';
import { useFonts } from '../useFonts.ts';
import './kitTexts.ts';
import './kit.css';

/** The font of all texts: one of the brand's own, or that of the look's theme. */
export function KitFontPicker() {
  const t = useTranslate();
  const editor = useLookEditor();
  const { options, uploaded, refresh } = useFonts();
  // The plain board has no font of its own.
  const isPlain = useLook((look) => look.base) === 'qor';
  const isOwn = useLook((look) => look.fontOverride ?? true) || isPlain;
  const fontId = useLook((look) => look.fontId) || defaultFontId;
  const now = isOwn ? fontId : undefined;
  useEffect(() => {
    // Without the font the sample is written in the next one of its stack.
    if (now) loadFont(now).catch(() => {});
  }, [now]);
  const change = (id: string | undefined) =>
    id ? { fontId: id, fontOverride: true } : { fontOverride: false };
  const title = t('control.studio.kit.font');
  return (
    <PanelSection className="kit-fonts" title={title} hint={t('control.studio.kit.font.hint')}>
      <FontList
        label={title}
        value={now}
        options={options}
        usual={isPlain ? null : t('control.studio.kit.fontLook')}
        onChange={(id) => editor.edit(change(id))}
        onTry={(choice) =>
          editor.tryOut(
            choice && ((draft) => ({ ...draft, look: { ...draft.look, ...change(choice.fontId) } })),
          )
        }
      />
      {now && (
        <p className="kit-type" aria-hidden="true" style={{ fontFamily: fontStack(now) }}>
          {t('control.studio.kit.fontSample')}
        </p>
      )}
      <UploadedFonts fonts={uploaded} refresh={refresh} />
    </PanelSection>
  );
}

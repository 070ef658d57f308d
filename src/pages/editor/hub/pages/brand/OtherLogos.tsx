import { useState } from 'react';
import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { FileButton } from '../../../../core/ui/FileButton.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { Message } from '../../../../core/ui/Message.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { checkLogo, type LogoCheck, leagueLogoSize, logoTypes } from '../../../brand/kit/checkLogo.ts';
import { setBrand } from '../../../look/edits.ts';
import { useLook, useLookEditor } from '../../../look/lookEditor.ts';
import '../pagesTexts.ts';

const slots = {
  leagueMark: {
    label: 'control.studio.brand.logoMark',
    size: { maxW: 512, maxH: 512, maxBytes: themeLimits.otherLogo },
  },
  leagueLogoOnLight: { label: 'control.studio.brand.logoOnLight', size: leagueLogoSize },
} as const;
type Slot = keyof typeof slots;

/** The league's logo for places where the usual one doesn't fit. */
export function OtherLogos() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.studio.brand.logos')}>
      <div className="bk-logos">
        <LogoVariant slot="leagueMark" />
        <LogoVariant slot="leagueLogoOnLight" />
      </div>
    </PanelSection>
  );
}

function LogoVariant({ slot }: { slot: Slot }) {
  const t = useTranslate();
  const editor = useLookEditor();
  const logo = useLook((look) => look.brand?.[slot]);
  const [checked, setChecked] = useState<LogoCheck | null>(null);
  const { label, size } = slots[slot];
  const name = t(label);

  const take = async (file: File) => {
    setChecked(null);
    const { id } = editor.draft;
    const answer = await checkLogo(file, size, () => editor.draft, slot, t);
    // Another look may have been opened in the meantime.
    if (editor.draft.id !== id) return;
    setChecked(answer);
    if (answer.ok) editor.edit(setBrand({ [slot]: answer.dataUrl }));
  };
  return (
    <div>
      <span>{name}</span>
      <div className="bk-logo" data-light={slot === 'leagueLogoOnLight' ? '' : undefined}>
        {logo ? (
          <img src={logo} alt={t('control.studio.brand.logoPreviewAlt', { name })} />
        ) : (
          <Icon name="photo" size={20} />
        )}
      </div>
      <div className="kit-keys">
        <FileButton
          size="s"
          accept={logoTypes}
          aria-label={t('control.studio.brand.logoUploadAria', { name })}
          onPick={([file]) => void take(file)}
        >
          {t(logo ? 'control.studio.brand.logoReplace' : 'control.studio.brand.logoUpload')}
        </FileButton>
        {logo && (
          <Button
            kind="quiet"
            size="s"
            onClick={() => {
              setChecked(null);
              editor.edit(setBrand({ [slot]: null }));
            }}
          >
            {t('control.themes.remove')}
          </Button>
        )}
      </div>
      <small>{t(logo ? `${label}Hint` : 'control.studio.brand.logoVariantUnset')}</small>
      {checked?.ok === false && <Message>{checked.problem}</Message>}
      {checked?.ok && checked.notice && <small role="status">{checked.notice}</small>}
    </div>
  );
}

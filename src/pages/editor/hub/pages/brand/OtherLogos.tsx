/*
 * Draws the panel in which a league's two alternative logos are uploaded, replaced and removed.
 * The `slots` table gives each logo its label and size limits; `LogoVariant` looks its slot up
 * there and hands key and limits to `useLogo`, which answers with the picture, the reading state,
 * the texts to show and the two actions. Neither component holds state of its own here, so
 * everything that changes comes out of that hook.
 */
import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { FileButton } from '../../../../core/ui/FileButton.tsx';
import { Icon } from '../../../../core/ui/Icon.tsx';
import { Message } from '../../../../core/ui/Message.tsx';
import { PanelSection } from '../../../../core/ui/PanelSection.tsx';
import { leagueLogoSize } from '../../../../forms/kit/leagueLogoSize.ts';
import { logoTypes } from '../../../brand/kit/checkLogo.ts';
import { useLogo } from '../../../brand/kit/useLogo.ts';
import '../pagesTexts.ts';

/**
 * The labels are stems as well: once a logo is set, `${label}Hint` is looked up, such as
 * `control.studio.brand.logoMarkHint`. A new slot therefore needs two texts.
 */
const slots = {
  leagueMark: {
    label: 'control.studio.brand.logoMark',
    size: { maxW: 512, maxH: 512, maxBytes: themeLimits.otherLogo },
  },
  leagueLogoOnLight: { label: 'control.studio.brand.logoOnLight', size: leagueLogoSize },
} as const;
/**
 * Follows the table, so a slot added there is accepted by `LogoVariant` at once, but it shows only
 * when `OtherLogos` renders it.
 */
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
  const { label, size } = slots[slot];
  // `remove` is offered while a file is being read, too, so it can be called before there is a
  // logo.
  const { logo, isReading, problem, notice, take, remove } = useLogo(slot, size);
  const name = t(label);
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
          busy={isReading}
          onPick={([file]) => void take(file)}
        >
          {t(logo ? 'control.studio.brand.logoReplace' : 'control.studio.brand.logoUpload')}
        </FileButton>
        {(logo || isReading) && (
          <Button kind="quiet" size="s" onClick={remove}>
            {t('control.themes.remove')}
          </Button>
        )}
      </div>
      <small>{t(logo ? `${label}Hint` : 'control.studio.brand.logoVariantUnset')}</small>
      {problem && <Message>{problem}</Message>}
      {notice && <small role="status">{notice}</small>}
    </div>
  );
}

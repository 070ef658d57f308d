/*
 * Lets somebody upload, replace, remove or clear the league's logo and set its size. The logo has
 * three states: an image, null for deliberately none, and undefined for the one that is inherited.
 * The scale has two, a number of its own or undefined. Files go through useLogo, which also
 * reports reading and problems, while the scale is edited on the look directly.
 */
import './brandTexts.ts';
import './brand.css';
import { logoScaleRange } from '#common/domain/themes/scales.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { ResetKey } from '../../core/ui/ResetKey.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { useLook, useLookEditor } from '../look/lookEditor.ts';
import { logoTypes } from './kit/checkLogo.ts';
import { useLogo } from './kit/useLogo.ts';

/** The league's logo: the look's own, none at all, or the one on air. */
export function LogoFields() {
  const t = useTranslate();
  const editor = useLookEditor();
  // The difference between null and undefined must survive up to here, since the second button and
  // the hint depend on it. A plain check for a missing logo would merge the two.
  const { logo, isReading, problem, take, set, remove } = useLogo('leagueLogo');
  // Undefined is kept apart from 1, though the slider stands at 1 for both. Without a scale of its
  // own the slider names the inherited one; once 1 has been committed it shows 100 % and the reset
  // key appears. Reset takes the property out of the look instead of setting it back to 1.
  const scale = useLook((look) => look.logoScale);
  // Built once because it appears in both branches below, next to the picture or alone in a row.
  // Its words follow the logo, and it shows as busy while a file is read. Just the first picked
  // file is taken.
  const uploadKey = (
    <FileButton
      size="s"
      icon="upload"
      accept={logoTypes}
      aria-label={t('control.themes.uploadLeagueAria')}
      busy={isReading}
      onPick={([file]) => void take(file)}
    >
      {t(logo ? 'control.themes.replaceLeague' : 'control.themes.uploadLeague')}
    </FileButton>
  );

  // With a logo there is a key to remove it. Without one, the second key switches between the
  // other two states: from undefined it sets null, so no logo is shown, and from null it sets
  // undefined, so the inherited one returns.
  return (
    <PanelSection title={t('control.te.brandLogo')}>
      {logo ? (
        <div className="bd-logo">
          <span>
            <img src={logo} alt={t('control.themes.logoPreviewAlt')} />
          </span>
          <div>
            {uploadKey}
            <Button kind="quiet" size="s" icon="trash" onClick={remove}>
              {t('control.themes.remove')}
            </Button>
          </div>
        </div>
      ) : (
        <div className="bd-row">
          {uploadKey}
          <Button kind="quiet" size="s" onClick={() => set(logo === null ? undefined : null)}>
            {t(logo === null ? 'control.te.logoInherit' : 'control.te.logoClear')}
          </Button>
        </div>
      )}
      <p className="bd-hint">{t(logoHint(logo))}</p>
      {problem && <Message>{problem}</Message>}
      <div className="bd-line">
        <span className="ui-cut">{t('control.te.logoScale')}</span>
        <Slider
          label={t('control.te.logoScale')}
          value={scale ?? 1}
          min={logoScaleRange.min}
          max={logoScaleRange.max}
          step={0.05}
          format={(value) =>
            scale === undefined && value === 1
              ? t('control.te.logoScaleInherit')
              : `${Math.round(value * 100)}\u202f%`
          }
          onCommit={(value) => editor.edit({ logoScale: value }, 'logoScale')}
        />
        {scale !== undefined && (
          <ResetKey
            label={t('control.te.logoScale')}
            onReset={() => editor.edit(({ logoScale: _, ...look }) => look)}
          />
        )}
      </div>
      <p className="bd-hint">{t('control.te.brandLogoNote')}</p>
    </PanelSection>
  );
}

/**
 * Tells the three states apart in the same way as the buttons: an image first, then null, and what
 * is left is inherited.
 */
function logoHint(logo: string | null | undefined): string {
  if (logo) return 'control.te.logoSetHint';
  return logo === null ? 'control.te.logoClearedHint' : 'control.te.logoInheritHint';
}

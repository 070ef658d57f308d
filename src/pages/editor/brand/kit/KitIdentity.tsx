/*
 * Edits the league's name, its logo and the logo's size, in a full panel or in a shorter form
 * without a frame. Both forms use the same name field and drop area, so a change in either of
 * those reaches both places. The values live in the look; nothing is kept here.
 */
import { logoScaleRange } from '#common/domain/themes/scales.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { ResetKey } from '../../../core/ui/ResetKey.tsx';
import { Slider } from '../../../core/ui/Slider.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { LeagueLogoDrop } from './LeagueLogoDrop.tsx';
import { nameLeague } from './nameLeague.ts';
import './kitTexts.ts';
import './kit.css';

/** Who broadcasts: the name and the logo that stand on towers and full screens. */
export function KitIdentity() {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.studio.kit.logoName')} hint={t('control.studio.kit.logoName.hint')}>
      <LeagueName />
      <LeagueLogoDrop />
      <LogoSize />
    </PanelSection>
  );
}

/** The same for a first set-up and for narrow places: without the size. */
export function SetupIdentity() {
  return (
    <>
      <LeagueName />
      <LeagueLogoDrop isLarge />
    </>
  );
}

/**
 * The text is trimmed before nameLeague turns it into an edit, so a name of spaces alone arrives
 * there as an empty string.
 */
function LeagueName() {
  const t = useTranslate();
  const editor = useLookEditor();
  const name = useLook((look) => look.brand?.leagueName) ?? '';
  const label = t('control.studio.kit.leagueName');
  return (
    <div className="kit-part">
      <span>{label}</span>
      <TextField
        wide
        label={label}
        placeholder={t('control.studio.kit.leagueNamePh')}
        value={name}
        onCommit={(text) => editor.edit(nameLeague(text.trim()), 'leagueName')}
      />
    </div>
  );
}

/**
 * Keeps "no size set" apart from "set to 1". Both put the slider at 1, but an unset size is
 * labelled as the live one, while a stored 1 reads as 100 percent and has a reset key. The
 * rounding matters for steps such as 1.15, which times 100 gives 114.99999999999999 and is shown
 * as 115. Resetting drops logoScale from the look instead of storing 1.
 */
function LogoSize() {
  const t = useTranslate();
  const editor = useLookEditor();
  const scale = useLook((look) => look.logoScale);
  const label = t('control.studio.kit.logoSize');
  return (
    <div className="kit-part">
      <span>{label}</span>
      <div className="kit-size">
        <Slider
          label={label}
          value={scale ?? 1}
          min={logoScaleRange.min}
          max={logoScaleRange.max}
          step={0.05}
          format={(value) =>
            scale === undefined && value === 1
              ? t('control.studio.kit.logoSizeAsLive')
              : t('control.studio.kit.percent', { n: Math.round(value * 100) })
          }
          onCommit={(value) => editor.edit({ logoScale: value }, 'logoScale')}
        />
        {scale !== undefined && (
          <ResetKey label={label} onReset={() => editor.edit(({ logoScale: _, ...look }) => look)} />
        )}
      </div>
    </div>
  );
}

/*
 * Lays out the colour section of the look: single colours first, then warnings, then palettes,
 * then a switch for the session strip and whatever the caller adds. The pieces share no props;
 * each shown here reads the look for itself. Whether a league logo is set decides how prominent
 * the ready palettes are.
 */
import type { ReactNode } from 'react';
import { stripFollowingThemes } from '#common/domain/themes/lookup.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Check } from '../../../core/ui/Check.tsx';
import { Fold } from '../../../core/ui/Fold.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { OwnColourRows } from './OwnColourRows.tsx';
import { LogoPalettes, ReadyPalettes } from './palettes/LookPalettes.tsx';
import { ReadabilityWarnings } from './readability/ReadabilityWarnings.tsx';
import './kitTexts.ts';
import './kit.css';

interface Props {
  /** Off where the same is said in full beside it. */
  hasWarnings?: boolean;
  /**
   * Placed last in the section, after the session strip switch.
   */
  children?: ReactNode;
}

/** The colours of the look: one by one, or as a palette. */
export function BrandColours({ hasWarnings = true, children }: Props) {
  const t = useTranslate();
  // With a logo the ready palettes move into a fold, so that those of the logo come first; without
  // one they stand open.
  const hasLogo = useLook((look) => Boolean(look.brand?.leagueLogo));
  return (
    <PanelSection title={t('control.studio.brand.colours')} hint={t('control.studio.brand.colours.hint')}>
      <OwnColourRows />
      {hasWarnings && <ReadabilityWarnings />}
      <LogoPalettes />
      {hasLogo ? (
        <Fold title={t('control.studio.kit.morePalettes')}>
          <ReadyPalettes />
        </Fold>
      ) : (
        <ReadyPalettes />
      )}
      <SessionStripToggle />
      {children}
    </PanelSection>
  );
}

/** Only themes that have such a strip ask. */
function SessionStripToggle() {
  const t = useTranslate();
  const editor = useLookEditor();
  // A look that says nothing about it counts as off.
  const isOn = useLook((look) => look.sessionStripFollowsStrip) ?? false;
  const hasStrip = useLook(({ base }) => stripFollowingThemes.some((id) => id === base));
  // The hooks above have to run before this return, since React needs the same hooks in the same
  // order on each render.
  if (!hasStrip) return null;
  return (
    <div className="kit-strip">
      <Check tries checked={isOn} onChange={(on) => editor.edit({ sessionStripFollowsStrip: on })}>
        {t('control.studio.kit.sessionStrip')}
      </Check>
      <small>{t('control.studio.kit.sessionStrip.hint')}</small>
    </div>
  );
}

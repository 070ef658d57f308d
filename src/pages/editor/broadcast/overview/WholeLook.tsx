/*
 * Arranges the settings that apply to the look as a whole, in a fixed order. It keeps no state and
 * passes no look on, so each part below finds the look by itself. The opening `PanelSection` is a
 * heading without a body, and the settings follow beside it, not inside it; colours and teams are
 * put in folds.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Fold } from '../../../core/ui/Fold.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { ColourPresets } from '../../brand/ColourPresets.tsx';
import { SetupIdentity } from '../../brand/kit/KitIdentity.tsx';
import { LookColours } from '../../brand/LookColours.tsx';
import { TeamTableGroup } from '../../brand/teams/TeamTableGroup.tsx';
import '../broadcastTexts.ts';

/** All settings of the look that no single graphic has for itself. */
export function WholeLook() {
  const t = useTranslate();
  return (
    <>
      <PanelSection
        title={t('control.te.studio.wholeTheme')}
        end={<Badge>{t('control.te.scope.themeWide')}</Badge>}
        hint={t('control.te.studio.themeHint')}
      >
        {null}
      </PanelSection>
      <SetupIdentity />
      <ColourPresets />
      <Fold title={t('control.te.studio.allColours')}>
        <LookColours />
      </Fold>
      <Fold title={t('control.te.studio.teamsOpen')}>
        <TeamTableGroup />
      </Fold>
    </>
  );
}

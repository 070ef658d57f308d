/*
 * Shows a banner when the standings no longer follow the league's sheet, with a button that reads
 * the sheet again. The component weighs two signs: a source that has gone old, and rounds that
 * stand beside the sheet. It renders nothing while neither holds.
 */
import type { EditedChampionship } from '#common/domain/bridge/championships.ts';
import { roundsBesideSheet } from '#common/league/points/sheetRounds.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import { useIsSourceOld } from './useIsSourceOld.ts';
import './championshipTexts.ts';

interface Props {
  championship: EditedChampionship;
  steps: ChampionshipSteps;
}

/** Tells that the league's sheet isn't followed any more: it can't be read, or a race was counted here. */
export function SheetRests({ championship, steps }: Props) {
  const t = useTranslate();
  const { id, config } = championship;
  // Without an address, or in official mode, there is no sheet to follow and so nothing to report.
  const isFollowing = Boolean(config.sheet?.url) && config.cloudSeason?.mode !== 'official';
  const isSilent = useIsSourceOld(id, 'sheetSource');
  const labels = roundsBesideSheet(championship).map(({ label }) => label);
  // This return has to stay below the hooks. It also hides the banner where the bridge has no way
  // to read the sheet.
  if (!isFollowing || !(isSilent || labels.length > 0) || !getBridge().syncChampionshipSheet) return null;
  // If both signs hold, the rounds win: the banner is a note that names them, not a warning.
  const isResting = labels.length > 0;
  return (
    <Banner
      level={isResting ? 'note' : 'warn'}
      fact={t(isResting ? 'control.champ.panel.sheetRests' : 'control.champ.panel.sheetSilent')}
      actions={
        <Button size="s" busy={steps.isBusy} onClick={() => void steps.readSheet(id)}>
          {t('control.champ.panel.sheet.sync')}
        </Button>
      }
    >
      {isResting
        ? t('control.champ.panel.sheetRests.why', { rounds: labels.join(', ') })
        : t('control.champ.panel.sheetSilent.why')}
    </Banner>
  );
}

import type { EditedChampionship } from '#common/domain/bridge/championships.ts';
import { roundsBesideSheet } from '#common/league/points/sheetRounds.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import './championshipTexts.ts';

interface Props {
  championship: EditedChampionship;
  steps: ChampionshipSteps;
}

/** Tells that the league's sheet isn't followed any more, because a race was counted here. */
export function SheetRests({ championship, steps }: Props) {
  const t = useTranslate();
  const { id, config } = championship;
  const isFollowing = Boolean(config.sheet?.url) && config.cloudSeason?.mode !== 'official';
  const labels = roundsBesideSheet(championship).map(({ label }) => label);
  if (!isFollowing || labels.length === 0 || !getBridge().syncChampionshipSheet) return null;
  return (
    <Banner
      level="note"
      fact={t('control.champ.panel.sheetRests')}
      actions={
        <Button size="s" busy={steps.isBusy} onClick={() => void steps.readSheet(id)}>
          {t('control.champ.panel.sheet.sync')}
        </Button>
      }
    >
      {t('control.champ.panel.sheetRests.why', { rounds: labels.join(', ') })}
    </Banner>
  );
}

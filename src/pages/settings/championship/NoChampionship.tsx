import type { ReactNode } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { useLeagueProfile } from '../league/useLeagueProfile.ts';
import { TakeFileKey } from './ChampionshipBar.tsx';
import { ExampleChampionshipPreview } from './ExampleChampionshipPreview.tsx';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import './championshipTexts.ts';

interface Props {
  steps: ChampionshipSteps;
  messages: ReactNode;
}

/** The ways to a first championship. */
export function NoChampionship({ steps, messages }: Props) {
  const t = useTranslate();
  const league = useLeagueProfile();
  return (
    <div className="chp">
      {messages}
      <Empty
        icon="trophy"
        fact={t('control.champ.panel.none')}
        action={
          <span className="chp-bar">
            <Button kind="primary" icon="plus" busy={steps.isBusy} onClick={steps.create}>
              {t('control.champ.panel.create')}
            </Button>
            {league.leagueId && hasControlPage('settings', 'league-schedule') && (
              <Button onClick={() => openControlPage('settings', 'league-schedule')}>
                {t('control.champ.panel.cloud.title')}
              </Button>
            )}
            <TakeFileKey onTake={steps.take} />
            <Button kind="quiet" busy={steps.isBusy} onClick={steps.addExamples}>
              {t('control.champ.panel.example.add')}
            </Button>
          </span>
        }
      >
        {t('control.champ.panel.noneHint')}
      </Empty>
      <NestedSection title={t('control.champ.panel.example.title')}>
        <ExampleChampionshipPreview />
      </NestedSection>
    </div>
  );
}

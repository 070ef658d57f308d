import type { ReactNode } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { TakeFileKey } from './ChampionshipBar.tsx';
import { ExampleChampionshipPreview } from './ExampleChampionshipPreview.tsx';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';

interface Props {
  steps: ChampionshipSteps;
  messages: ReactNode;
}

/** The ways to a first championship. */
export function NoChampionship({ steps, messages }: Props) {
  const t = useTranslate();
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

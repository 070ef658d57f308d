/*
 * Offers the ways to start when no championship is chosen: pick a waiting one, create one, open
 * the league schedule, take a file or add examples. Which of them appear depends on whether
 * championships are waiting, on the league profile and on the pages at hand. The work itself is
 * done by the `steps` handed in, and an example is shown below as a preview.
 */
import type { ReactNode } from 'react';
import type { StoredChampionship } from '#common/domain/settings.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { useLeagueProfile } from '../league/useLeagueProfile.ts';
import { namesApart, TakeFileKey } from './ChampionshipBar.tsx';
import { ExampleChampionshipPreview } from './ExampleChampionshipPreview.tsx';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import './championshipTexts.ts';

interface Props {
  /** Those that wait until somebody chooses one. */
  all: Readonly<Record<string, StoredChampionship>>;
  /**
   * `isBusy` holds back choosing, creating and adding examples while a step runs.
   */
  steps: ChampionshipSteps;
  messages: ReactNode;
}

/** The ways to a first championship. */
export function NoChampionship({ all, steps, messages }: Props) {
  const t = useTranslate();
  // The key to the schedule needs both a league id from here and a settings page of that name to
  // open.
  const league = useLeagueProfile();
  const waiting = namesApart(all, t('control.champ.panel.unnamed'));
  // Switches the texts and the keys together: with some waiting there is a select and no key for
  // examples, with none it is the other way round.
  const hasSome = waiting.length > 0;
  // The select's value stays empty, so it goes on showing its disabled first option. A choice is
  // passed to `steps.select` and not remembered here.
  return (
    <div className="chp">
      {messages}
      <Empty
        icon="trophy"
        fact={t(hasSome ? 'control.champ.panel.noneChosen' : 'control.champ.panel.none')}
        action={
          <span className="chp-bar">
            {hasSome && (
              <Select
                label={t('control.champ.panel.choose')}
                value=""
                disabled={steps.isBusy}
                options={[
                  { value: '', label: t('control.champ.panel.noneChosen.choose'), disabled: true },
                  ...waiting,
                ]}
                onChange={(id) => void steps.select(id)}
              />
            )}
            <Button kind="primary" icon="plus" busy={steps.isBusy} onClick={steps.create}>
              {t('control.champ.panel.create')}
            </Button>
            {league.leagueId && hasControlPage('settings', 'league-schedule') && (
              <Button onClick={() => openControlPage('settings', 'league-schedule')}>
                {t('control.champ.panel.cloud.title')}
              </Button>
            )}
            <TakeFileKey onTake={steps.take} />
            {!hasSome && (
              <Button kind="quiet" busy={steps.isBusy} onClick={steps.addExamples}>
                {t('control.champ.panel.example.add')}
              </Button>
            )}
          </span>
        }
      >
        {t(hasSome ? 'control.champ.panel.noneChosen.hint' : 'control.champ.panel.noneHint')}
      </Empty>
      <NestedSection title={t('control.champ.panel.example.title')}>
        <ExampleChampionshipPreview />
      </NestedSection>
    </div>
  );
}

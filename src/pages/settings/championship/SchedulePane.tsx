/*
 * Puts the choice of a league season, the manual schedule and the looks of the schedule graphic on
 * one page. The championship editor supplies the shown championship, and its season link goes both
 * to the league card and, as a yes or no, to the manual schedule. With a data link the league card
 * is left out and the manual schedule is told that no season is linked, whatever the local
 * championship says.
 */
import { ManualScheduleFold } from '../../control/schedule/ManualScheduleFold.tsx';
import { ScheduleLooks } from '../../control/schedule/ScheduleLooks.tsx';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { SettingsCard } from '../../core/ui/SettingsCard.tsx';
import { LeagueCard } from './season/LeagueCard.tsx';
import { useChampionshipEditor } from './useChampionshipEditor.ts';
import { useSeasonLinking } from './useSeasonLinking.ts';
import './championshipTexts.ts';
import './championship.css';

/** The league's season, its calendar, and how its graphic shows it. */
export function SchedulePane() {
  const t = useTranslate();
  const { editor, state } = useChampionshipEditor();
  const onLink = useSeasonLinking(editor);
  const { shown, isLoaded } = state;
  // The calendar comes from another machine: its league is chosen there.
  const isLinked = useDataLink() !== null;
  // Undefined both while no championship is shown and when the shown one has no season.
  const season = shown?.config.cloudSeason;
  return (
    <div className="chp ctl-stack chp-league-first" data-testid="league-first">
      {isLoaded && !isLinked && (
        <LeagueCard
          championshipId={shown?.id ?? null}
          link={season}
          onLink={onLink}
          storedRounds={shown?.rounds.length ?? 0}
        />
      )}
      <ManualScheduleFold seasonLinked={!isLinked && season !== undefined} />
      <SettingsCard
        title={t('control.leagueSchedule.page.looks.title')}
        summary={t('control.leagueSchedule.page.looks.summary')}
        testId="schedule-looks-card"
      >
        <div className="lsp lsp--embedded">
          <ScheduleLooks />
        </div>
      </SettingsCard>
    </div>
  );
}

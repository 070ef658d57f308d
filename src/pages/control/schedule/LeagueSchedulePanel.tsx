import equal from 'fast-deep-equal';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { ManualScheduleEditor } from './ManualScheduleEditor.tsx';
import { ScheduleLooks } from './ScheduleLooks.tsx';
import { ScheduleRoundsList } from './ScheduleRoundsList.tsx';
import { ScheduleSourceLine } from './ScheduleSourceLine.tsx';
import { scheduleSourceState } from './scheduleSource.ts';
import { TonightRoundLine } from './TonightRoundLine.tsx';
import { useTonightRound } from './tonightRound.ts';
import './scheduleTexts.ts';
import './schedule.css';

/** The season as its graphic shows it. */
export function LeagueSchedulePanel() {
  const t = useTranslate();
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const tonight = useTonightRound();
  return (
    <Panel id="league-schedule" bodyClass="lsp">
      <h2>{t('control.leagueSchedule.head')}</h2>
      {schedule.fromLeague && (
        <section>
          <ScheduleSourceLine state={scheduleSourceState(schedule)} />
          <TonightRoundLine />
          {hasControlPage('settings', 'league-schedule') && (
            <Button onClick={() => openControlPage('settings', 'league-schedule')}>
              {t('control.leagueSchedule.openSeason')}
            </Button>
          )}
          <ScheduleRoundsList
            rounds={schedule.rounds}
            extraLabel={schedule.extraLabel}
            readOnly
            tonightIndex={tonight?.index}
          />
        </section>
      )}
      <section>
        <h3>{t('control.leagueSchedule.branding')}</h3>
        <ScheduleLooks />
      </section>
      <ManualScheduleEditor />
    </Panel>
  );
}

import { ManualScheduleFold } from '../../control/schedule/ManualScheduleFold.tsx';
import { ScheduleLooks } from '../../control/schedule/ScheduleLooks.tsx';
import { useBridgeStatus } from '../../control/shell/useBridgeStatus.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { SettingsCard } from '../../core/ui/SettingsCard.tsx';
import './championshipTexts.ts';
import './championship.css';

/** The season's calendar, and how its graphic shows it. */
export function SchedulePane() {
  const t = useTranslate();
  const [championship] = useBridgeStatus(getBridge().getChampionship);
  return (
    <div className="chp ctl-stack chp-league-first" data-testid="league-first">
      <ManualScheduleFold seasonLinked={championship?.config.cloudSeason !== undefined} />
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

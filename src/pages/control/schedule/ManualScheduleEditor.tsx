import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { csvFileBytes, decodeText } from '#common/league/csv.ts';
import { countedInCalendar } from '#common/league/points/calendarRounds.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { saveCsv } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { trackFeature } from '../../core/windows/trackUsage.ts';
import { AddRound } from './AddRound.tsx';
import { isNoDate } from './isNoDate.ts';
import { SaveSchedule } from './SaveSchedule.tsx';
import { ScheduleRoundsList } from './ScheduleRoundsList.tsx';
import { parseScheduleCsv, SCHEDULE_TEMPLATE } from './scheduleCsv.ts';
import { ownRounds } from './scheduleSource.ts';
import { withDriven } from './withDriven.ts';
import './scheduleTexts.ts';
import './schedule.css';

/** The operator's own rounds. While a season, a sheet or a scoring service gives them, they can only be read. */
export function ManualScheduleEditor() {
  const t = useTranslate();
  const schedule = useSceneValue((config) => config.leagueSchedule, equal);
  const { setLeagueSchedule } = useSceneControls().setters;
  const { fromLeague, fromSheet, fromYazrek, extraLabel } = schedule;
  const rounds = ownRounds(schedule);
  const isFed = !fromLeague && (fromSheet || fromYazrek);
  const readOnly = fromLeague !== undefined || isFed;
  const wrong = rounds.filter(({ date }) => isNoDate(date)).map(({ round, date }) => `R${round}: ${date}`);
  const change = (next: readonly ScheduleRound[]) => {
    setLeagueSchedule({ rounds: next });
    trackFeature('league_schedule');
  };
  return (
    <div className="lsp-manual">
      {fromLeague && (
        <p className="lsp-hint">
          {t('control.leagueSchedule.manual.parked', { n: rounds.length, season: fromLeague.seasonName })}
        </p>
      )}
      {!readOnly && (
        <>
          <CsvFiles rounds={rounds} extraLabel={extraLabel} onImport={change} />
          <AddRound
            count={rounds.length}
            extraLabel={extraLabel}
            onAdd={(round) => change([...rounds, round])}
          />
        </>
      )}
      {isFed && (
        <p className="lsp-hint">
          {t('control.leagueSchedule.sheetHint', { tab: t('control.leagueSchedule.sheetTab') })}
        </p>
      )}
      <section>
        <header className="lsp-head">
          <h3>{t('control.leagueSchedule.rounds')}</h3>
          <Count value={rounds.length} />
          {isFed && (
            <span className="ui-soft">
              · {t(fromYazrek ? 'control.leagueSchedule.fromYazrek' : 'control.leagueSchedule.fromSheet')}
            </span>
          )}
          {!readOnly && rounds.length > 0 && (
            <ConfirmButton
              kind="quiet"
              size="s"
              words={t('control.leagueSchedule.clearAll')}
              onConfirm={() => change([])}
            />
          )}
        </header>
        {!readOnly && rounds.length > 0 && (
          <p className="lsp-hint">{t('control.leagueSchedule.track.hint')}</p>
        )}
        {wrong.length > 0 && (
          <Message>{t('control.leagueSchedule.noSuchDate', { dates: wrong.join(', ') })}</Message>
        )}
        {rounds.length === 0 ? (
          <p className="lsp-hint">
            {t(fromLeague ? 'control.leagueSchedule.manual.noneParked' : 'control.leagueSchedule.noRounds')}
          </p>
        ) : (
          <ScheduleRoundsList
            rounds={rounds}
            extraLabel={extraLabel}
            readOnly={readOnly}
            onChange={change}
            testId="manual-rounds"
          />
        )}
      </section>
    </div>
  );
}

interface CsvProps {
  rounds: readonly ScheduleRound[];
  extraLabel: string;
  onImport: (rounds: ScheduleRound[]) => void;
}

function CsvFiles({ rounds, extraLabel, onImport }: CsvProps) {
  const t = useTranslate();
  const [problem, setProblem] = useState<'csvEmpty' | 'csvError' | 'csvTooLarge' | null>(null);
  const [asked, setAsked] = useState<ScheduleRound[] | null>(null);
  const read = async (file: File) => {
    if (file.size > csvFileBytes) return setProblem('csvTooLarge');
    const bytes = await file.arrayBuffer().catch(() => null);
    const found = bytes ? parseScheduleCsv(decodeText(new Uint8Array(bytes)), extraLabel, rounds) : [];
    setProblem(!bytes ? 'csvError' : found.length === 0 ? 'csvEmpty' : null);
    if (found.length === 0) return;
    const championship = await getBridge()
      .getChampionship?.()
      .catch(() => null);
    const counted = championship ? countedInCalendar(championship) : new Set<number>();
    const current = withDriven(found, rounds, counted);
    if (rounds.length > 0) setAsked(current);
    else onImport(current);
  };
  return (
    <section>
      <h3>{t('control.leagueSchedule.importCsv')}</h3>
      <p className="lsp-hint">
        {t('control.leagueSchedule.csvHint')} {t('control.leagueSchedule.track.csvHint')}
      </p>
      <div className="lsp-keys">
        <FileButton accept=".csv,text/csv" icon="file-import" onPick={([file]) => void read(file)}>
          {t('control.leagueSchedule.chooseCsv')}
        </FileButton>
        <SaveSchedule rounds={rounds} extraLabel={extraLabel} />
        <Button kind="quiet" onClick={() => saveCsv('league-schedule-template.csv', SCHEDULE_TEMPLATE)}>
          {t('control.leagueSchedule.downloadTemplate')}
        </Button>
      </div>
      {problem && <Message>{t(`control.leagueSchedule.${problem}`)}</Message>}
      {asked && (
        <ConfirmDialog
          title={t('control.leagueSchedule.csvReplace', { n: rounds.length, found: asked.length })}
          text={asked
            .slice(0, 3)
            .map(({ name }) => name)
            .join(', ')}
          confirmWords={t('control.leagueSchedule.csvReplaceYes')}
          onCancel={() => setAsked(null)}
          onConfirm={() => {
            setAsked(null);
            onImport(asked);
          }}
        />
      )}
    </section>
  );
}

/*
 * Offers the given rounds as a CSV download; the text is built by `scheduleToCsv` only on the
 * click, and the button is disabled while there are no rounds.
 */
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { saveCsv } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { scheduleToCsv } from './scheduleCsv.ts';
import './scheduleTexts.ts';

interface Props {
  rounds: readonly ScheduleRound[];
  /**
   * Heads the extra column; when blank, that column and the rounds' extra texts stay out of the
   * file.
   */
  extraLabel: string;
}

/** The calendar as a file for spreadsheets. */
export function SaveSchedule({ rounds, extraLabel }: Props) {
  const t = useTranslate();
  return (
    <Button
      kind="quiet"
      icon="download"
      disabled={rounds.length === 0}
      onClick={() => saveCsv('league-schedule.csv', scheduleToCsv(rounds, extraLabel))}
    >
      {t('control.leagueSchedule.exportCsv')}
    </Button>
  );
}

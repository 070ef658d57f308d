/*
 * Renders one diagnosis report from top to bottom: the verdict, the names, a line for each probe,
 * the counts and a message for each mismatch. Nothing is fetched or kept here. Counts of zero get
 * no line, so a report with little in it stays short.
 */
import type { DiagnoseReport } from '#common/domain/bridge/scoring.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Message } from '../../core/ui/Message.tsx';
import './partnerTexts.ts';

/**
 * Each name serves both as a field of the report and as the end of a text key, so a further probe
 * needs both.
 */
const probes = ['standings', 'rosters', 'season'] as const;

/** Whether the series can go on air: what the service gives, and whether its points agree with ours. */
export function YazrekDiagnosis({ report }: { report: DiagnoseReport }) {
  const t = useTranslate();
  const number = new Intl.NumberFormat(useFormatLocale());
  // Verdicts go into the key as they are, so each possible verdict needs its own text, such as
  // verdict.pass.
  const say = (key: string, vars?: Record<string, string | number>) =>
    t(`control.settings.yazrek.diag.${key}`, vars);
  const { verdict, seriesName, seasonName, scoredRaces, scheduledRaces, mismatches } = report;
  const { driverCount: drivers, classCount: classes, rosterCount: roster, duplicateNames } = report;
  // A missing name leaves no stray separator; with both missing the string is empty and its line
  // is left out.
  const names = [seriesName, seasonName].filter(Boolean).join(' · ');
  // These two verdicts appear as a message. Others get a quiet status line, marked ok just for a
  // pass.
  const isWrong = verdict === 'unreachable' || verdict === 'mismatch';
  return (
    <div className="set-diag" data-verdict={verdict}>
      {isWrong ? (
        <Message>{say(`verdict.${verdict}`)}</Message>
      ) : (
        <p className={`set-note ${verdict === 'pass' ? 'ok' : ''}`} role="status">
          {say(`verdict.${verdict}`)}
        </p>
      )}
      {names && <p className="set-note">{names}</p>}
      {probes.map((probe) => {
        // The error is shown in place of the ok text, and only for a probe that failed.
        const { ok, error } = report[probe];
        return (
          <p key={probe} className={`set-note ${ok ? '' : 'warn'}`}>
            {say(`probe.${probe}`)}: {ok ? say('probe.ok') : error}
          </p>
        );
      })}
      {scoredRaces !== null && (
        <p className="set-note">{say('races', { scored: scoredRaces, scheduled: scheduledRaces ?? 0 })}</p>
      )}
      {drivers > 0 && <p className="set-note">{say('counts', { drivers, classes, roster })}</p>}
      {report.unmatchedCount > 0 && <Message>{say('unmatched', { n: report.unmatchedCount })}</Message>}
      {report.duplicateCount > 0 && (
        <p className="set-note">
          {say('duplicates', { n: report.duplicateCount, names: duplicateNames.filter(Boolean).join(', ') })}
        </p>
      )}
      {report.matched > 0 && <p className="set-note">{say('matched', { n: report.matched })}</p>}
      {report.uncheckedCount > 0 && (
        <p className="set-note">{say('unchecked', { n: report.uncheckedCount })}</p>
      )}
      {mismatches.map(({ name, custId, yazrek, qor }) => (
        <Message key={`${custId} ${name}`}>
          {say('row', { name, yazrek: number.format(yazrek), qor: number.format(qor) })}
        </Message>
      ))}
    </div>
  );
}

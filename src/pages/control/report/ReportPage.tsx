/*
 * Lays out one report as a page: the headline, the lede and figures, a part for each class, the
 * notes and the race control log. The wording comes from the helpers in `reportText.ts`, which get
 * the report and the translator; the code here only places what they return. The `ref` goes to the
 * `article`, so whoever draws the page gets it whole and without its surroundings.
 */
import type { Ref } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import type { RaceReport, ReportClass } from './raceReport.ts';
import {
  classStory,
  placeOfRace,
  raceReportLede,
  raceReportStats,
  reportColumns,
  reportNotes,
} from './reportText.ts';

/** Laid out to be shown, and drawn as a picture. */
export function ReportPage({ report, ref }: { report: RaceReport; ref?: Ref<HTMLElement> }) {
  const t = useTranslate();
  const { leagueName } = useTheme().theme.brand;
  const { seriesName, classes, raceControlLog } = report;
  // Notes are keyed by their label, so two with the same label would clash. Lines of the log may
  // read alike and are keyed by their place instead.
  return (
    <article ref={ref} className="rep-page">
      <header>
        <small>{leagueName || 'QOR Broadcast'}</small>
        <h1>{placeOfRace(report)}</h1>
        {seriesName && <p>{seriesName}</p>}
      </header>
      <p>{raceReportLede(report, t)}</p>
      <p className="rep-soft">{raceReportStats(report, t)}</p>
      {classes.map((group) => (
        <ClassPart key={group.classId} group={group} report={report} />
      ))}
      <div className="rep-notes">
        {reportNotes(report, t).map(({ label, text }) => (
          <p key={label}>
            <b>{label}</b> {text}
          </p>
        ))}
      </div>
      {raceControlLog.length > 0 && (
        <section>
          <h2>{t('control.report.raceControl')}</h2>
          <ul>
            {raceControlLog.map((line, index) => (
              <li key={index}>{line}</li>
            ))}
          </ul>
        </section>
      )}
      <footer>Powered by QOR Broadcast</footer>
    </article>
  );
}

/**
 * The story and the table of one class. The story may be missing, in which case its paragraph is
 * left out and the table stands alone.
 */
function ClassPart({ group, report }: { group: ReportClass; report: RaceReport }) {
  const t = useTranslate();
  const story = classStory(group, report, t);
  // The winner's sentence comes in three pieces, so that the name can be bold wherever a language
  // puts it.
  const [before, name, after] = story?.winner ?? [];
  // The same list makes the head and the cells of each row, which keeps them in line. Its `head`
  // is also the key, so heads must differ within a report.
  const columns = reportColumns(report, t);
  // Only the first row can be marked as the winner; if that car is disqualified, no row is, and
  // the second doesn't inherit the mark.
  return (
    <section>
      <h2>
        <i style={{ background: group.classColor }} />
        {group.className || t('control.dock.panel.results')}
      </h2>
      {story && (
        <p>
          {before}
          <b>{name}</b>
          {after} {story.more.join(' ')}
        </p>
      )}
      <table>
        <thead>
          <tr>
            {columns.map(({ head, isName }) => (
              <th key={head} className={isName && 'name'}>
                {head}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {group.rows.map((row, index) => (
            <tr
              key={`${row.carNumber} ${row.driverName}`}
              className={index === 0 && !row.isDisqualified ? 'winner' : ''}
            >
              {columns.map(({ head, isName, text }) => (
                <td key={head} className={isName && 'name'}>
                  {head === '#' && '#'}
                  {text(row)}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  );
}

/*
 * Turns a finished `RaceReport` into one Markdown text: title, lede and figures, then a section
 * with story and table for each class, then notes and race control. The wording comes from the
 * functions of `reportText.ts`; here it is only laid out, with line breaks taken out wherever they
 * could break the layout.
 */
import type { Translate } from '#common/lib/translateType.ts';
import type { RaceReport, ReportClass } from './raceReport.ts';
import {
  classStory,
  raceReportLede,
  raceReportStats,
  raceReportTitle,
  reportColumns,
  reportNotes,
} from './reportText.ts';

export function raceReportMarkdown(report: RaceReport, t: Translate): string {
  const { raceControlLog, classes } = report;
  const raceControl = raceControlLog.map((line) => `- ${oneLine(line)}`);
  return [
    `# ${oneLine(raceReportTitle(report, t))}`,
    ...['', oneLine(raceReportLede(report, t)), raceReportStats(report, t)],
    ...classes.flatMap((group) => classLines(group, report, t)),
    '',
    ...reportNotes(report, t).map(({ label, text }) => `**${label}** ${oneLine(text)}`),
    ...(raceControl.length > 0 ? ['', `## ${t('control.report.raceControl')}`, ...raceControl] : []),
    ...['', '---', '_Powered by QOR Broadcast_'],
  ].join('\n');
}

function classLines(group: ReportClass, report: RaceReport, t: Translate): string[] {
  const story = classStory(group, report, t);
  // The winner's sentence comes in three parts so that only the name is set in bold.
  const [before, name, after] = story?.winner ?? [];
  // Headings, alignment and cells are all drawn from this one list, so each row has as many cells
  // as the head.
  const columns = reportColumns(report, t);
  const line = (cells: readonly string[]) => `| ${cells.map(tableCell).join(' | ')} |`;
  return [
    ...[
      '',
      `## ${oneLine(group.className || t('control.dock.panel.results'))}`,
      ...(story ? [oneLine(`${before}**${name}**${after}`), ...story.more.map(oneLine), ''] : []),
    ],
    line(columns.map(({ head }) => head)),
    `|${columns.map(({ isName }) => (isName ? '---' : '--:')).join('|')}|`,
    ...group.rows.map((row) => line(columns.map(({ text }) => text(row)))),
  ];
}

/** A line break in a name would end the table or begin a heading. */
const oneLine = (text: string) => text.replace(/\s*[\r\n]+\s*/g, ' ');
/**
 * Escapes the pipe, which would otherwise start a new cell: "A|B", a line break and "# C" become
 * "A\|B # C".
 */
const tableCell = (text: string) => oneLine(text).replaceAll('|', '\\|');

// The report's sentences, for the page and the Markdown alike.

import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { formatTemperature } from '../../core/texts/units.ts';
import { formatInterval, lapsBehindText } from '../../logic/race/gapText.ts';
import {
  type MovedRow,
  placedRows,
  type RaceReport,
  type ReportClass,
  type ReportRow,
} from './raceReport.ts';

/** The track, and which of the event's races it is where there are several. */
export function placeOfRace({
  trackName,
  roundLabel,
}: Pick<FrozenReport, 'trackName' | 'roundLabel'>): string {
  return [trackName, roundLabel?.trim()].filter(Boolean).join(', ');
}

export function raceReportTitle(report: RaceReport, t: Translate): string {
  const { seriesName, isRace } = report;
  const track = placeOfRace(report);
  const kind = t(isRace ? 'control.report.md.race' : 'control.report.md.session');
  return seriesName
    ? t('control.report.md.titleSeries', { series: seriesName, track, kind })
    : t('control.report.md.title', { track, kind });
}

export function raceReportLede(report: RaceReport, t: Translate): string {
  const { airTempC, trackTempC, wetnessKey, cautionCount, classCount, imperial } = report;
  const temperature = (celsius: number) => {
    const { value, unit } = formatTemperature(celsius, imperial);
    return value + unit;
  };
  const conditions = [
    airTempC !== null && t('control.report.lede.air', { temp: temperature(airTempC) }),
    trackTempC !== null && t('control.report.lede.track', { temp: temperature(trackTempC) }),
    wetnessKey && t(wetnessKey).toLowerCase(),
  ].filter(Boolean);
  const cautions =
    cautionCount === 0
      ? t('control.report.lede.clean')
      : t(cautionCount === 1 ? 'control.report.lede.cautionOne' : 'control.report.lede.cautionMany', {
          n: cautionCount ?? 0,
        });
  const facts = {
    cars: report.fieldSize,
    track: cautionCount === null ? report.trackName : `${report.trackName}, ${cautions}`,
    classes: t(classCount === 1 ? 'control.report.lede.classOne' : 'control.report.lede.classMany', {
      n: classCount,
    }),
    distance: distanceText(report, t),
  };
  const isOne = report.fieldSize === 1;
  if (conditions.length === 0) return t(isOne ? 'control.report.lede.one' : 'control.report.lede', facts);
  return t(isOne ? 'control.report.ledeConditions.one' : 'control.report.ledeConditions', {
    ...facts,
    conditions: conditions.join(', '),
  });
}

function distanceText({ lap, timed, lapsTotal, isRace }: RaceReport, t: Translate): string {
  if (lap !== null) return t('control.report.lede.soFar', { n: lap });
  if (timed) return t(isRace ? 'control.report.lede.timed' : 'control.report.lede.timedSession');
  return lapsTotal ? t('control.report.lede.laps', { n: lapsTotal }) : t('control.report.lede.theRace');
}

export function raceReportStats(report: RaceReport, t: Translate): string {
  const { sof, official, totalIncidents, numLeadChanges } = report;
  const parts = [
    sof !== null && t(official ? 'control.report.stats.sofOfficial' : 'control.report.stats.sof', { sof }),
    totalIncidents !== null && t('control.report.stats.incidents', { n: totalIncidents }),
    numLeadChanges !== null &&
      t(numLeadChanges === 1 ? 'control.report.stats.leadChangeOne' : 'control.report.stats.leadChangeMany', {
        n: numLeadChanges,
      }),
  ];
  const told = parts.filter(Boolean).join(' · ');
  return told && `${told}.`;
}

export interface ClassStory {
  /** Before and after the winner's name, which stands out. */
  readonly winner: readonly [before: string, name: string, after: string];
  readonly more: readonly string[];
}

/** Who won the class or leads it, who stood beside him, and who was fastest. Null when all were disqualified. */
export function classStory(group: ReportClass, report: RaceReport, t: Translate): ClassStory | null {
  const { fastestInClass } = group;
  const [first, second, third] = placedRows(group).filter((row, index) => index === 0 || !row.out);
  if (!first) return null;
  const NAME = '\u0000';
  const { lapsDown: laps, sec } = second?.behind ?? { lapsDown: 0, sec: null };
  // The class may still be on its last lap when others are home.
  const isHome = ![first, second, third].some((row) => row?.isStillRacing);
  const isWon = report.isRace && report.lap === null && isHome;
  const won = laps === 1 ? 'wonLap' : laps > 1 ? 'wonLaps' : sec ? 'won' : 'wonAlone';
  const sentence = t(`control.report.class.${isWon ? won : 'led'}`, {
    name: NAME,
    num: first.carNumber,
    n: laps,
    sec: (sec ?? 0).toFixed(decimalsOf(report)),
  });
  const [before = '', after = ''] = sentence.split(NAME);
  const podium = second
    ? t(`control.report.class.${third ? 'podium' : 'second'}${isWon ? '' : 'SoFar'}`, {
        second: second.driverName,
        names: namesIn(report.language, [second, ...(third ? [third] : [])]),
      })
    : '';
  const fastest =
    fastestInClass &&
    t('control.report.class.fastest', {
      name: fastestInClass.bestLapDriver,
      time: formatLapTime(fastestInClass.bestLapSec),
    });
  return { winner: [before, first.driverName, after], more: [podium, fastest ?? ''].filter(Boolean) };
}

/** Spanish has another "and" before some names. */
function namesIn(language: string, rows: readonly ReportRow[]): string {
  return new Intl.ListFormat(language).format(rows.map(({ driverName }) => driverName));
}

/** Behind the winner of the class; empty for him. */
export function gapText(
  { classPosition, out, isDisqualified, behind }: ReportRow,
  report: RaceReport,
  t: Translate,
): string {
  if (isDisqualified) return '';
  if (out) return t(`overlay.${out}`);
  if (classPosition === 1) return '';
  const { lapsDown, sec } = behind;
  if (lapsDown >= 1) return lapsBehindText(lapsDown, t);
  return formatInterval(sec, decimalsOf(report));
}

/** As results have them on air. */
function decimalsOf({ isRace, lap, gapDecimals }: RaceReport): number {
  return inGapDecimals(!isRace || lap === null, gapDecimals);
}

/** With the driver's name where it was a team-mate. */
function bestLapText({ bestLapSec, bestLapDriver, driverName }: ReportRow): string {
  const time = formatLapTime(bestLapSec);
  return bestLapSec && bestLapDriver !== driverName ? `${time} (${bestLapDriver})` : time;
}

export interface ReportNote {
  readonly label: string;
  readonly text: string;
}

export function reportNotes({ fastestOverall, topMover, topLoser }: RaceReport, t: Translate): ReportNote[] {
  const move = ({ driverName: name, carNumber, className, gained }: MovedRow, one: string, many: string) => {
    const n = Math.abs(gained ?? 0);
    // Where all cars are of one class, it has no name.
    const car = [`#${carNumber}`, className].filter(Boolean).join(', ');
    return t(n === 1 ? one : many, { name, car, n });
  };
  const notes: ReportNote[] = [];
  if (fastestOverall) {
    const { driverName: name, carNumber: num, sec } = fastestOverall;
    const text = t('control.report.fastestOverall', { name, num, time: formatLapTime(sec) });
    notes.push({ label: t('control.report.fastestOverallLabel'), text });
  }
  if (topMover) {
    notes.push({
      label: t('control.report.driveOfRace.label'),
      text: move(topMover, 'control.report.driveOfRace.text.one', 'control.report.driveOfRace.text'),
    });
  }
  if (topLoser) {
    notes.push({
      label: t('control.report.toughestDay.label'),
      text: move(topLoser, 'control.report.toughestDay.text.one', 'control.report.toughestDay.text'),
    });
  }
  return notes;
}

export interface ReportCell {
  readonly head: string;
  readonly isName?: true;
  readonly text: (row: ReportRow) => string;
}

/** The columns of each class's table, without those of which nothing is known: a qualifying has no grid and no stops. */
export function reportColumns(report: RaceReport, t: Translate): readonly ReportCell[] {
  const rows = report.classes.flatMap((group) => group.rows);
  const ifKnown = (field: 'classGridRank' | 'pitStopCount', head: string, prefix = '') => {
    const text = ({ [field]: value }: ReportRow) => (value === null ? '—' : prefix + value);
    return rows.some((row) => row[field] !== null) ? [{ head: t(head), text }] : [];
  };
  return [
    {
      head: t('control.results.col.pos'),
      text: ({ isDisqualified, classPosition }) => (isDisqualified ? 'DSQ' : String(classPosition)),
    },
    { head: '#', text: ({ carNumber }) => carNumber },
    { head: t('control.results.col.driver'), isName: true, text: ({ driverName }) => driverName },
    { head: t('control.report.col.bestLap'), text: bestLapText },
    { head: t('control.results.col.gap'), text: (row) => gapText(row, report, t) || '—' },
    ...ifKnown('classGridRank', 'control.report.col.grid', 'P'),
    ...ifKnown('pitStopCount', 'control.report.col.pits'),
    ...(report.totalIncidents === null
      ? []
      : [{ head: t('control.report.col.inc'), text: ({ incidents }: ReportRow) => String(incidents) }]),
    ...(report.official
      ? [
          {
            head: t('control.report.col.pts'),
            text: ({ officialPoints }: ReportRow) => String(officialPoints ?? '—'),
          },
        ]
      : []),
  ];
}

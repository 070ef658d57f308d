/*
 * Compares the field with the entry list by showing a report that comes ready-made on the
 * championship topic. The report is checked for its shape, its counts are summed into a heading,
 * and its rows are listed with a text for their kind. Without a valid report nothing is rendered.
 */
import equal from 'fast-deep-equal';
import type { EntryReport, EntryReportRow } from '#common/league/points/entryReport.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import './seasonTexts.ts';
import './season.css';

/** Whether the drivers on the track are those of the season's entry list. */
export function EntryCheck({ testId = 'entry-check' }: { testId?: string }) {
  const t = useTranslate();
  const report = useTopic(
    'championship',
    ({ entryCheck }) => (isEntryReport(entryCheck) ? entryCheck : null),
    equal,
  );
  if (!report) return null;
  // withdrawn and reserves may be missing from a report and then count as 0, which keeps the sums
  // below from becoming NaN.
  const { notEntered, otherNumber, withdrawn = 0, reserves = 0, guests, rows, drivers } = report;
  // Only these three turn on the warning style, the status role and the hint.
  const problems = notEntered + otherNumber + withdrawn;
  // Guests and reserves are mentioned but are no problem. With 2 not entered and 1 guest, problems
  // is 2 and flagged is 3; if only 2 rows came along, the list ends with 1 more.
  const flagged = problems + guests + reserves;
  return (
    <div
      className={`entry-check ${problems > 0 ? 'entry-check--warn' : ''}`}
      role={problems > 0 ? 'status' : undefined}
      data-testid={testId}
      data-problems={problems}
    >
      <p>
        <b>{t('control.entryCheck.title')}: </b>
        {flagged === 0 ? t('control.entryCheck.ok', { n: drivers }) : entrySummary(t, report)}
      </p>
      {rows.length > 0 && (
        <ul className="entry-check-rows">
          {rows.map((row) => (
            <li key={row.custId} data-kind={row.kind}>
              <b>
                #{row.carNumber} {row.driverName}
              </b>{' '}
              {rowText(t, row)}
            </li>
          ))}
          {flagged > rows.length && <li>{t('control.entryCheck.more', { n: flagged - rows.length })}</li>}
        </ul>
      )}
      {problems > 0 && <p className="tonight-round-hint">{t('control.entryCheck.hint')}</p>}
    </div>
  );
}

/**
 * Used only when something is flagged. Counts of zero yield false and are filtered out before
 * joining; one and several guests or reserves have separate texts.
 */
function entrySummary(t: Translate, report: EntryReport): string {
  const { notEntered, otherNumber, withdrawn = 0, reserves = 0, guests, drivers } = report;
  const parts = [
    notEntered > 0 && t('control.entryCheck.part.notEntered', { n: notEntered }),
    otherNumber > 0 && t('control.entryCheck.part.otherNumber', { n: otherNumber }),
    withdrawn > 0 && t('control.entryCheck.part.withdrawn', { n: withdrawn }),
    reserves === 1 && t('control.entryCheck.part.reserve'),
    reserves > 1 && t('control.entryCheck.part.reserves', { n: reserves }),
    guests === 1 && t('control.entryCheck.part.guest'),
    guests > 1 && t('control.entryCheck.part.guests', { n: guests }),
  ];
  // The number of drivers closes the sentence, with its own text for exactly one.
  const all =
    drivers === 1
      ? t('control.entryCheck.part.driver')
      : t('control.entryCheck.part.drivers', { n: drivers });
  return `${parts.filter(Boolean).join(', ')} ${all}`;
}

/**
 * The kind is part of the text key, so a new kind needs a matching text. A missing entry number
 * becomes empty text.
 */
function rowText(t: Translate, { kind, entryNumber = '' }: EntryReportRow): string {
  return t(`control.entryCheck.row.${kind}`, { entry: entryNumber });
}

/**
 * Tests only the rows array and the number of drivers, enough to tell a report from an absent or
 * differently shaped value. The other counts and the contents of the rows are not looked at.
 */
export function isEntryReport(value: unknown): value is EntryReport {
  return isRecord(value) && Array.isArray(value.rows) && typeof value.drivers === 'number';
}

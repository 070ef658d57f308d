/*
 * Shows the state of a feed: when it last succeeded, what went wrong, when it tries again and what
 * the last review brought. For invalid cells FeedBadCells lists where they stand, with
 * columnLetters turning a column's index into the letters of a spreadsheet.
 */
import type { DataFeedStatus } from '#common/document/data/dataFeeds.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { formatClock } from '../../../core/texts/locale.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';

interface Props {
  table: CustomDataCollection;
  status: DataFeedStatus;
  /** Of a spreadsheet: cells have letters there. */
  isSheet: boolean;
}

/** How a feed is getting on, and what to mend in the sheet. */
export function FeedHealth({ table, status, isSheet }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { state, lastSuccessAt, nextRefreshAt, lastError, badCells, lastReview } = status;
  // Only these two states get the warning sign.
  const isWrong = state === 'stale' || state === 'error';
  // The next time is left out while syncing. Both times are compared with undefined, so a time of
  // 0 would still be shown.
  return (
    <div className="mydata-health" role="status">
      <p className={isWrong ? 'warn' : ''}>
        {isWrong && <Icon name="alert-triangle" size={14} />}
        <b>{t(`control.myData.feed.state.${state}`)}</b>
        {lastSuccessAt !== undefined && (
          <span>{t('control.myData.feed.lastSuccess', { time: formatClock(locale, lastSuccessAt) })}</span>
        )}
      </p>
      {lastError && <p>{t(`control.myData.feed.error.${lastError}`)}</p>}
      {lastError === 'cells_invalid' && badCells && <FeedBadCells {...{ table, isSheet }} {...badCells} />}
      {state !== 'syncing' && nextRefreshAt !== undefined && (
        <p>{t('control.myData.feed.next', { time: formatClock(locale, nextRefreshAt) })}</p>
      )}
      {lastReview && (
        <p>
          {t(lastReview.staged ? 'control.myData.feed.reviewStaged' : 'control.myData.feed.reviewSame', {
            added: lastReview.added,
            changed: lastReview.changed,
          })}
          {lastReview.skippedRows > 0 &&
            ` ${t('control.myData.feed.skipped', { n: lastReview.skippedRows })}`}
        </p>
      )}
    </div>
  );
}

/**
 * The cells and their total come from the status, where they may be absent; the caller checks that
 * before it spreads them.
 */
interface BadCellsProps extends Pick<Props, 'table' | 'isSheet'>, NonNullable<DataFeedStatus['badCells']> {}

function FeedBadCells({ table, isSheet, cells, total }: BadCellsProps) {
  const t = useTranslate();
  return (
    <>
      <p>{t('control.myData.feed.badCells.title')}</p>
      <ul>
        {cells.map(({ row, columnIndex, fieldId }) => {
          // The column may have gone since the feed was read. Its letters then stand for its name,
          // such as "C" for index 2, and the problem is told as for a text.
          const field = table.fields.find(({ id }) => id === fieldId);
          const column = columnLetters(columnIndex);
          const vars = {
            ...{ row, column, field: field?.name ?? column },
            problem: t(`control.myData.feed.badCells.problem.${field?.type ?? 'text'}`),
          };
          // The list may hold fewer cells than were wrong: 20 of a total of 50 gives a line about
          // 30 more below it.
          return (
            <li key={`${row} ${columnIndex}`}>
              {t(`control.myData.feed.badCells.${isSheet ? 'sheet' : 'json'}`, vars)}
            </li>
          );
        })}
      </ul>
      {total > cells.length && <p>{t('control.myData.feed.badCells.more', { n: total - cells.length })}</p>}
    </>
  );
}

/** "C", "AB": as spreadsheets count their columns. */
function columnLetters(index: number): string {
  // The index starts at 0, and letters have no zero, hence the 1 taken off. 25 gives -1 and so "Z"
  // alone; 26 gives 0, so "A" goes in front and makes "AA"; 27 makes "AB".
  const rest = Math.floor(index / 26) - 1;
  return (rest >= 0 ? columnLetters(rest) : '') + String.fromCharCode(65 + (index % 26));
}

import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { SettingControl } from './FormControl.tsx';
import type { RecordRow } from './rows.ts';

interface Props<R, W> {
  rows: readonly RecordRow<R, W>[];
  /** What the rows read. */
  record: R;
  /** What they write with: setters, or whatever changes the record. */
  to: W;
  size?: 's' | 'm' | 'l';
}

/** Settings of any record, one a line: `<RecordRows rows={shadowRows} record={shadow} to={change} />`. */
export function RecordRows<R, W>({ rows, record, to, size = 's' }: Props<R, W>) {
  const t = useTranslate();
  return rows
    .filter(({ show }) => show?.(record) ?? true)
    .map((row) => (
      <Line key={row.labelKey} size={size} label={t(row.labelKey)} tip={row.tipKey && t(row.tipKey)}>
        <SettingControl row={row} record={record} to={to} />
      </Line>
    ));
}

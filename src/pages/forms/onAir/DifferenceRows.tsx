/*
 * Draws one line for each changed field, with the earlier value, the later one and the later one's
 * source. An empty value appears as a dash, and the source of each value is its tooltip.
 */
import type { OnAirDifference } from '#common/domain/bridge/roster.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import './onAir.css';
import { fieldLabel } from './onAirFields.ts';
import { sourceLabel } from './sourceLabel.ts';

/** What one roster had, and what the other says now. */
export function DifferenceRows({ rows }: { rows: readonly OnAirDifference[] }) {
  const t = useTranslate();
  // `field` is the key, so the rows should be of one entrant, as `NoticeDialog` passes them.
  return (
    <ul className="onair-diff">
      {rows.map(({ field, before, after, beforeFrom, afterFrom }) => (
        <li key={field}>
          <span className="ui-faint">{fieldLabel(t, field)}</span>
          <span title={sourceLabel(t, beforeFrom)}>{before || '–'}</span>
          <Icon name="arrow-narrow-right" size={14} />
          <b title={sourceLabel(t, afterFrom)}>{after || '–'}</b>
          <span className="ui-faint">{sourceLabel(t, afterFrom)}</span>
        </li>
      ))}
    </ul>
  );
}

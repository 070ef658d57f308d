/*
 * One line of the corner list, with fields for the name and the place in the lap. Each field turns
 * its text into a value and calls `onChange` only if that is usable and new; the boolean that
 * comes out is the field's answer to the commit.
 */
import type { TrackCorner } from '#common/domain/tracks.ts';
import { useDecimalComma, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { lapPctText, readLapPct } from './corners.ts';

interface Props {
  corner: TrackCorner;
  index: number;
  onChange: (index: number, patch: Partial<TrackCorner>) => boolean;
  onDelete: (index: number) => void;
}

/** What can't be read, and a blank name, leave the corner as it was. */
export function TrackCornerRow({ corner, index, onChange, onDelete }: Props) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  return (
    <li className="tmc-row">
      <span className="ui-faint">{index + 1}</span>
      <TextField
        label={t('control.tmc.row.nameAria')}
        value={corner.name}
        maxLength={32}
        wide
        onCommit={(text) => {
          const name = text.trim();
          // A blank or unchanged name answers true without a write; otherwise the answer is that
          // of `onChange`.
          return name === '' || name === corner.name || onChange(index, { name });
        }}
      />
      <TextField
        label={t('control.tmc.row.posAria')}
        title={t('control.tmc.row.posTitle')}
        className="tmc-pos"
        value={lapPctText(corner.lapPct, decimalComma)}
        onCommit={(text) => {
          // Read with the same decimal sign it is written with: "12.35 %" gives 0.1235, and "120
          // %" is held at 0.9999.
          const lapPct = readLapPct(text, decimalComma);
          // Tested against null because 0, the very start of the lap, is a valid place.
          return lapPct === null || lapPct === corner.lapPct || onChange(index, { lapPct });
        }}
      />
      <Button
        kind="quiet"
        size="s"
        icon="x"
        title={t('control.tmc.row.delTitle')}
        aria-label={t('control.tmc.row.delAria')}
        onClick={() => onDelete(index)}
      />
    </li>
  );
}

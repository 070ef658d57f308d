/*
 * Draws one column of settings for each of two overlay keys, side by side, with the row lists
 * matched to the keys by position.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import type { FormRow } from '../../../../forms/kit/rows.ts';

/**
 * The order counts: the first key takes rows[0], the second rows[1].
 */
const keys = ['driver-cam-card', 'driver-cam-card-2'] as const;

/** The same settings of both cards that show a driver's camera. */
export function CamCardPair({ rows }: { rows: readonly [readonly FormRow[], readonly FormRow[]] }) {
  const t = useTranslate();
  return (
    <div className="jask-pair">
      {keys.map((key, index) => (
        <div key={key} className="form-rows">
          <h4 className="form-head">{t(`overlay.name.${key}`)}</h4>
          <FormRows overlayKey={key} rows={rows[index] ?? []} />
        </div>
      ))}
    </div>
  );
}

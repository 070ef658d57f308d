/*
 * Shows the league's name, session and track, a row of five lamps and a counter above the walk.
 * Everything that moves here is derived from `stage` on each render and no state is kept, so a
 * jump to another stage gives the right lamps and words at once.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import type { GridField } from '../gridField.ts';
import type { GridStage } from '../gridStage.ts';
import type { GridLabels } from '../useGridLabels.ts';

interface Props {
  field: GridField;
  stage: GridStage;
  labels: GridLabels;
}

/**
 * Counted from 1, so that `light <= lit` lights none at 0 and all at 5.
 */
const LIGHTS = [1, 2, 3, 4, 5];

/** Whose race it is, and how far along the grid the walk has come: the start lights go on one by one. */
export function WalkHeader({ field, stage, labels }: Props) {
  const t = useTranslate();
  // The first word stands apart from the rest: a name of three words gives one for `mark` and two
  // for `rest`. With no name, or only spaces, `mark` is undefined or empty and the block is left
  // out.
  const [mark, ...rest] = useTheme().theme.brand.leagueName?.trim().split(/\s+/) ?? [];
  const rows = field.rows.length;
  // The divisor has one step more than there are rows, so the last row stays below 1 and the fifth
  // lamp waits for the final stage. With 9 rows, row index 4 gives 5 / 10, times 5 is 2.5, so 2
  // lamps; the last row gives 4.5, so 4.
  const walked = stage.kind === 'row' ? (stage.row + 1) / (rows + 1) : Number(stage.kind === 'final');
  const lit = Math.floor(walked * LIGHTS.length);
  return (
    <header className="fw-head" data-slot="header">
      <div className="fw-brand">
        {mark && (
          <b className="air-say">
            {mark}
            {rest.length > 0 && <span>{rest.join(' ')}</span>}
          </b>
        )}
        <em>{t('overlay.grid.ferro.tag')}</em>
      </div>
      <p data-slot="track">{[labels.session, labels.track?.toUpperCase()].filter(Boolean).join(' · ')}</p>
      <div className="fw-count">
        <span className="ferro-lamps" data-slot="lamp" aria-hidden="true">
          {LIGHTS.map((light) => (
            <i key={light} className={light <= lit ? 'is-lit' : undefined} />
          ))}
        </span>
        <Count field={field} stage={stage} />
      </div>
      <b className={`fw-ghost ${stage.kind === 'row' ? '' : 'fw-ghost-word'}`} aria-hidden="true">
        {stage.kind === 'row' ? String(stage.row + 1).padStart(2, '0') : labels.session}
      </b>
    </header>
  );
}

function Count({ field, stage }: { field: GridField; stage: GridStage }) {
  const t = useTranslate();
  const cars = field.cars.length;
  switch (stage.kind) {
    case 'title':
      return (
        <>
          <b>{t('overlay.grid.ferro.carsChip', { n: cars })}</b>
          <span>{t('overlay.grid.ferro.starting')}</span>
        </>
      );
    case 'row':
      return (
        <>
          <b>{t('overlay.grid.row', { n: stage.row + 1 })}</b>
          <span>{t('overlay.grid.ferro.of', { n: field.rows.length })}</span>
        </>
      );
    // A line break goes in where the number would stand, and the translated text is then split
    // there. `before` or `after` is empty where the number comes first or last in that language.
    case 'final': {
      // Only the words stand back, whatever their order is.
      const [before, after] = t('overlay.grid.ferro.carsChip', { n: '\n' }).split('\n');
      return (
        <>
          <b>{t('overlay.grid.ferro.gridSet')}</b>
          <span>
            <em>{before}</em>
            {cars}
            <em>{after}</em>
          </span>
        </>
      );
    }
  }
}

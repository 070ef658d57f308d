/*
 * Folds the fine settings of the grid into a nested section that starts closed. The rows come from
 * asphaltTuneRows and the overlay key is passed on to FormRows as it is, so a further setting
 * belongs in that list.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { FormRows } from '../kit/FormRows.tsx';
import type { OverlayFormProps } from '../kit/rows.ts';
import { asphaltTuneRows } from './gridTuneRows.ts';
import './boardFormTexts.ts';

/** Few need these, and they are many. */
export function GridFineRows({ overlayKey }: OverlayFormProps) {
  const t = useTranslate();
  return (
    <NestedSection title={t('control.ovf.grid.fine')} defaultOpen={false}>
      <FormRows overlayKey={overlayKey} rows={asphaltTuneRows} />
    </NestedSection>
  );
}

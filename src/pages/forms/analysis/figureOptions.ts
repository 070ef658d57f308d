import { type ColumnSurface, columnOn } from '#common/domain/columns/registry.ts';
import type { RowItem } from '../kit/rows.ts';
import './analysisFormTexts.ts';

/** Figures by the names that they have on air. */
export function figureOptions(surface: ColumnSurface, keys: readonly string[]): readonly RowItem[] {
  return keys.map((value) => ({
    value,
    labelKey: columnOn(surface, value)?.labelKey ?? 'control.ovf.figure.none',
  }));
}

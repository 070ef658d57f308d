import { useTranslate } from '../../core/texts/useTranslate.ts';
import { NestedSection } from '../../core/ui/NestedSection.tsx';
import { FormRows } from './FormRows.tsx';
import type { FormRow } from './rows.ts';

type When = Pick<FormRow, 'show' | 'unused'>;

/** Rows that few need: they stand in a block that is closed at first. */
export function foldedRows(titleKey: string, rows: readonly FormRow[], when: When = {}): FormRow {
  return {
    kind: 'own',
    rows,
    Content({ overlayKey }) {
      const t = useTranslate();
      return (
        <NestedSection title={t(titleKey)} defaultOpen={false}>
          <FormRows overlayKey={overlayKey} rows={rows} />
        </NestedSection>
      );
    },
    ...when,
  };
}

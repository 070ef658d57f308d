import type { ComponentType } from 'react';
import type { OverlayFormProps } from '../../../control/quick-settings/overlayForms.ts';
import { FormRows } from './FormRows.tsx';
import type { FormRow } from './rows.ts';

/** The form that a table of rows describes: `relative: () => import('…/relativeRows.ts').then((m) => settingsForm(m.relativeRows))`. */
export function settingsForm(rows: readonly FormRow[]): ComponentType<OverlayFormProps> {
  return ({ overlayKey }) => <FormRows overlayKey={overlayKey} rows={rows} />;
}

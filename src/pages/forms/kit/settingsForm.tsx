import { type ComponentType, useMemo } from 'react';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { FormRows } from './FormRows.tsx';
import type { FormRow, OverlayFormProps } from './rows.ts';

/** For rows of records that are written whole: they take the rest of the record from `read`. */
export type RowsOf = (read: () => SceneConfig) => readonly FormRow[];

export type SettingsForm = ComponentType<OverlayFormProps> & { readonly rowsOf: RowsOf };

/** The form that a table of rows describes: `relative: () => import('…/relativeRows.ts').then((m) => settingsForm(m.relativeRows))`. */
export function settingsForm(rows: readonly FormRow[] | RowsOf): SettingsForm {
  const rowsOf = typeof rows === 'function' ? rows : () => rows;
  function Form({ overlayKey }: OverlayFormProps) {
    const store = useSceneStore();
    const all = useMemo(() => rowsOf(() => store.read()), [store]);
    return <FormRows overlayKey={overlayKey} rows={all} />;
  }
  return Object.assign(Form, { rowsOf });
}

/** What a search finds the form by. */
export function labelKeysOf({ rowsOf }: SettingsForm): readonly string[] {
  const keysOf = (rows: readonly FormRow[]): readonly string[] =>
    rows.flatMap((row) =>
      'labelKey' in row ? row.labelKey : row.kind === 'own' ? keysOf(row.rows ?? []) : [],
    );
  return [...new Set(keysOf(rowsOf(() => defaultSceneConfig)))];
}

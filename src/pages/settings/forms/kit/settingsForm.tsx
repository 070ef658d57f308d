import { type ComponentType, useMemo } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { OverlayFormProps } from '../../../control/quick-settings/overlayForms.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { FormRows } from './FormRows.tsx';
import type { FormRow } from './rows.ts';

/** For rows of records that are written whole: they take the rest of the record from `read`. */
export type RowsOf = (read: () => SceneConfig) => readonly FormRow[];

/** The form that a table of rows describes: `relative: () => import('…/relativeRows.ts').then((m) => settingsForm(m.relativeRows))`. */
export function settingsForm(rows: readonly FormRow[] | RowsOf): ComponentType<OverlayFormProps> {
  return ({ overlayKey }) => {
    const store = useSceneStore();
    const all = useMemo(() => (typeof rows === 'function' ? rows(() => store.read()) : rows), [store]);
    return <FormRows overlayKey={overlayKey} rows={all} />;
  };
}

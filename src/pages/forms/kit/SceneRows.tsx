import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { RecordRows } from './RecordRows.tsx';
import type { SceneSetting } from './rows.ts';

/** Settings of the show that belong to no overlay. */
export function SceneRows({ rows }: { rows: readonly SceneSetting[] }) {
  const { config, setters } = useSceneConfig();
  return <RecordRows rows={rows} record={config} to={setters} size="m" />;
}

import { useTopic } from '../../../core/live/topicHooks.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { place } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';

/** The built-in graphic whose place the open one takes: the operator finds it under that name. Null: none. */
export function useReplacedScene(): string | null {
  const id = useGraphic((draft) => draft.id);
  const cameFrom = useStore(place, (now) => {
    const editor = 'editor' in now && now.editor.kind === 'graphic' ? now.editor : null;
    return editor?.back?.kind === 'broadcast' ? editor.back.overlayKey : undefined;
  });
  const onAir = useTopic(
    'session',
    ({ theme }) => Object.entries(sceneAndPageOverrides(theme)).find(([, graphic]) => graphic === id)?.[0],
  );
  return cameFrom ?? onAir ?? null;
}

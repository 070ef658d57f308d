import { type ReactNode, use, useMemo } from 'react';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { usePreviewSettings } from './settings.ts';

/** What is drawn here speaks the language that all previews show; without one that of the broadcast. */
export function PreviewLanguage({ children }: { children: ReactNode }) {
  const around = use(SceneConfigOverrideContext);
  const config = useSceneValue((scene) => scene);
  const language = usePreviewSettings((settings) => settings.language);
  const spoken = useMemo(() => (language ? { ...config, language } : around), [config, around, language]);
  return <SceneConfigOverrideContext value={spoken}>{children}</SceneConfigOverrideContext>;
}

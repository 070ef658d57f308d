import { normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { readThemeState } from '#common/domain/themes/readThemeState.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { SharedMeta } from './metaFrames.ts';

/** The other machine may run another version: pages rely on every field of the theme and of the configuration. */
export function soundMeta(meta: unknown): SharedMeta {
  if (!isRecord(meta)) return {};
  return {
    ...meta,
    ...(meta.theme !== undefined && { theme: readThemeState(meta.theme) }),
    ...(meta.sceneConfig !== undefined && { sceneConfig: normaliseSceneConfig(meta.sceneConfig) }),
  };
}

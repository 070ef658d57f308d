import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

/** How often each partner was on air in the session `key`; a partner that stands there twice counts twice. */
export function countAirings(
  config: Pick<SceneConfig, 'partnerImpressions' | 'partnerImpressionsSession'>,
  partnerIds: readonly string[],
  key: string,
): Readonly<Record<string, number>> {
  const counts = config.partnerImpressionsSession === key ? { ...config.partnerImpressions } : {};
  for (const id of partnerIds) counts[id] = (counts[id] ?? 0) + 1;
  return counts;
}

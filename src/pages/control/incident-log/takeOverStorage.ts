// The service finds incidents now, and keeps their lists. What this browser still has of them is of an older version.
import equal from 'fast-deep-equal';
import { scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import { olderDetection } from '#common/domain/scene/olderDetection.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';

/** The lists name drivers. */
const outdated = /^(?:qor\.(?:events|incidents|season\.withdrawn)|qorIncident.+)$/;

/** Once the scene is known: how the operator wants incidents to be found goes there, unless he has said so anew. */
export function takeOverStorage(): void {
  const client = getOverlayHubClient();
  const scene = client.lastPayload('session')?.sceneConfig;
  const stored = { ...localStorage };
  const incidentDetection = olderDetection(stored);
  const isUntouched = scene && equal(scene.incidentDetection, defaultSceneConfig.incidentDetection);
  if (isUntouched && incidentDetection) {
    const patch = scenePatchTo(scene, { ...scene, incidentDetection });
    if (!client.setSceneConfig(patch)) return;
  }
  for (const key of Object.keys(stored)) if (outdated.test(key)) localStorage.removeItem(key);
}

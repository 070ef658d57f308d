// The service keeps what happens and what people note. What this browser still has of it is of an older version.
import equal from 'fast-deep-equal';
import { scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import { olderDetection } from '#common/domain/scene/olderDetection.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';

/** The lists name drivers. */
const outdated =
  /^(?:qor\.(?:events|incidents|season\.withdrawn|raceControl\.messages|sequences\.preRace|qualArm\.answered|adBreak\.lastFiredMs)|qorIncident.+)$/;
const noteKeys = { clipMarks: 'qor.clips.marks', clipQueue: 'qor.clips.queue' } as const;

/**
 * Once the scene is known: how the operator wants incidents to be found goes there, unless he has said so anew. Not for a
 * desk that shows another machine's race: that has settings of its own, and may be out of reach.
 */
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
  for (const list of ['clipMarks', 'clipQueue'] as const) {
    const notes = olderNotes(stored[noteKeys[list]]);
    if (!notes.every((note, at) => client.setNote({ list, id: String(note.id), note, at }))) return;
    localStorage.removeItem(noteKeys[list]);
  }
  for (const key of Object.keys(stored)) if (outdated.test(key)) localStorage.removeItem(key);
}

function olderNotes(text = '[]'): Readonly<Record<string, unknown>>[] {
  try {
    const notes: unknown = JSON.parse(text);
    return Array.isArray(notes) ? notes.filter(isRecord) : [];
  } catch {
    return [];
  }
}

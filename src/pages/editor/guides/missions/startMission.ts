import { designs, reloadDesigns } from '../../graphic/designs.ts';
import { goTo } from '../../state/intent.ts';
import { findMission } from './missions.ts';
import { missionProgress } from './progress.ts';

/** Opens a blank graphic for it, or the one in which it was left. */
export async function startMission(id: string): Promise<boolean> {
  const mission = findMission(id);
  if (!mission) return false;
  const { started, docId } = missionProgress(id);
  if (started) await reloadDesigns();
  const isThere = started && designs.get().drafts.some((draft) => draft.id === docId);
  return goTo({
    editor: { kind: 'graphic', design: mission.design, mission: id, ...(isThere && { docId }) },
  });
}

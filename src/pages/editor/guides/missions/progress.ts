// How far the operator has come, mission by mission.
import { isRecord } from '#common/lib/isRecord.ts';
import { readStorage } from '../../../core/storage/readStorage.ts';
import { useStoredState } from '../../../core/storage/useStoredState.ts';

interface Reached {
  readonly step: number;
  readonly isDone: boolean;
  /** The graphic that was being made: only with it the mission can be gone on with. */
  readonly docId: string;
}
type Progress = Readonly<Record<string, Reached | undefined>>;

export interface MissionProgress {
  readonly started: boolean;
  readonly completed: boolean;
  /** From 0. */
  readonly step: number;
  readonly docId?: string;
}

const KEY = 'qor.editor.missions.v1';

function read(stored: string | null): Progress {
  try {
    const progress: unknown = JSON.parse(stored ?? '{}');
    return isRecord(progress)
      ? Object.fromEntries(
          Object.entries(progress).flatMap(([id, one]) => (isReached(one) ? [[id, one]] : [])),
        )
      : {};
  } catch {
    return {};
  }
}

const isReached = (one: unknown): one is Reached =>
  isRecord(one) &&
  typeof one.step === 'number' &&
  typeof one.isDone === 'boolean' &&
  typeof one.docId === 'string';

const progressIn = (all: Progress, id: string): MissionProgress => {
  const reached = all[id];
  if (!reached) return { started: false, completed: false, step: 0 };
  return { started: !reached.isDone, completed: reached.isDone, step: reached.step, docId: reached.docId };
};

export const missionProgress = (id: string): MissionProgress => progressIn(read(readStorage(KEY)), id);

/** Of all missions, with the way to note how far one has come. */
export function useMissionProgress() {
  const [all, set] = useStoredState<Progress>(KEY, read, JSON.stringify);
  return {
    of: (id: string) => progressIn(all, id),
    note: (id: string, reached: Reached) => set({ ...read(readStorage(KEY)), [id]: reached }),
  };
}

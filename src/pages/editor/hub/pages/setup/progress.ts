import { isRecord } from '#common/lib/isRecord.ts';
import { useStoredState } from '../../../../core/storage/useStoredState.ts';

/** In their order: colours may come from the logo, and are seen on the chosen shapes. */
export const setupSteps = ['league', 'look', 'colours', 'publish'] as const;
export type SetupStep = (typeof setupSteps)[number];

const states = ['none', 'open', 'published', 'left', 'done', 'skipped'] as const;

export interface SetupProgress {
  readonly step: SetupStep;
  /**
   * "open" stands in place of the first page; "published": it has all it was for, and is still there. "left": somebody
   * went elsewhere, and can go on.
   */
  readonly state: (typeof states)[number];
}

const unbegun: SetupProgress = { step: 'league', state: 'none' };

function readProgress(stored: string | null): SetupProgress {
  try {
    const found: unknown = JSON.parse(stored ?? 'null');
    if (!isRecord(found)) return unbegun;
    const step = setupSteps.find((one) => one === found.step);
    const state = states.find((one) => one === found.state);
    return step && state ? { step, state } : unbegun;
  } catch {
    return unbegun;
  }
}

/** How far the set-up of the first look has come; it outlasts the window. */
export function useSetupProgress(): [SetupProgress, (progress: SetupProgress) => void] {
  return useStoredState<SetupProgress>('qor.studio.setup', readProgress, JSON.stringify);
}

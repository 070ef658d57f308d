// How far a new operator has come on the way to graphics in OBS; the browser keeps it.
import { useMemo, useState } from 'react';
import { isRecord } from '#common/lib/isRecord.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';

export type FirstRunStep = 'graphics' | 'obs';

export interface FirstRunJourney {
  readonly started: boolean;
  readonly dismissed: boolean;
  readonly done: { readonly [S in FirstRunStep]?: true };
}

/** A new operator is on his way from the first start on. */
const atFirst: FirstRunJourney = { started: true, dismissed: false, done: {} };

/** From what the browser has stored. */
export function readFirstRunJourney(stored: string | null): FirstRunJourney {
  const record = parse(stored);
  if (!record) return atFirst;
  const done = isRecord(record.done) ? record.done : {};
  return {
    started: record.started === true,
    dismissed: record.dismissed === true,
    done: {
      ...(done.graphics === true && { graphics: true }),
      ...(done.obs === true && { obs: true }),
    },
  };
}

/** Whether the steps are shown. Who has taken both finds the board in their place the next time. */
export function useFirstStepsOpen(): boolean {
  const { journey } = useFirstRunJourney();
  const [wasDone] = useState(journey.done.graphics === true && journey.done.obs === true);
  return journey.started && !journey.dismissed && !wasDone;
}

export function useFirstRunJourney() {
  const [journey, set] = useStoredState('qor.firstRun', readFirstRunJourney, JSON.stringify);
  return useMemo(
    () => ({
      journey,
      markDone(step: FirstRunStep) {
        if (!journey.done[step]) set({ ...journey, done: { ...journey.done, [step]: true } });
      },
      dismiss: () => set({ ...journey, dismissed: true }),
    }),
    [journey, set],
  );
}

function parse(stored: string | null): Readonly<Record<string, unknown>> | null {
  try {
    const record: unknown = JSON.parse(stored ?? 'null');
    return isRecord(record) ? record : null;
  } catch {
    return null;
  }
}

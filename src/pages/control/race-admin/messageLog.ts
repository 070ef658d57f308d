import { isRecord } from '#common/lib/isRecord.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';

export interface SentMessage {
  /** Wall clock, ms. */
  readonly at: number;
  readonly text: string;
  /** Where it went. */
  readonly reason: string;
  /** "#7 #12". */
  readonly cars: string | null;
}

const KEPT = 20;

/** The messages of race control that were sent from this machine, the newest first. */
export function useMessageLog(): [log: readonly SentMessage[], add: (message: SentMessage) => void] {
  const [log, set] = useStoredState('qor.raceControl.messages', readLog, JSON.stringify);
  return [log, (message) => set([message, ...log].slice(0, KEPT))];
}

function readLog(stored: string | null): readonly SentMessage[] {
  try {
    const log: unknown = JSON.parse(stored ?? '[]');
    return Array.isArray(log) ? log.filter((one) => isRecord(one) && typeof one.text === 'string') : [];
  } catch {
    return [];
  }
}

import type { IncidentRow, SessionEvent } from '#common/race/incidents/raceLists.ts';

/** What happened in one event. */
export interface KeptLists {
  /** `eventNameOf` */
  readonly event: string;
  readonly incidents: readonly IncidentRow[];
  readonly events: readonly SessionEvent[];
}

export interface RunningSession {
  readonly event: string;
  readonly sessionKey: string;
  /** Seconds. */
  readonly sessionTime: number;
}

/** Outlives the service. */
export interface RaceListMemory {
  /** What was kept of this run before the service started; null for any other. */
  recall(now: RunningSession): KeptLists | null;
  keep(lists: KeptLists): void;
  /** Hears that the names in the lists may be shown no more. */
  onForget(listener: () => void): void;
}

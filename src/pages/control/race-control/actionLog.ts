// What the automatic race control wants to do, is about to do and has done. One window keeps it, all can see and stop it.
import { useWindowShare, windowShare } from '../../core/windows/windowShare.ts';
import type { ActionCause, AutoRaceControlAction } from './engine/raceControlState.ts';

export interface AutoRaceControlLogEntry {
  readonly key: string;
  /** "yellow", "driveThrough" … */
  readonly kind: AutoRaceControlAction['kind'];
  /** As it goes to the simulator's chat. */
  readonly line: string;
  /** For the operator to read. */
  readonly reason: string;
  /** The same in his language; rules have their name instead. */
  readonly cause?: ActionCause;
  readonly penaltyReason?: string;
  /** The page's clock, ms, as are the other times. */
  readonly wall: number;
  /** Session seconds. */
  readonly sessionTime: number;
  readonly lap: number | null;
  readonly carNumber?: string;
  readonly driverName?: string;
  /** "pending" waits for the operator, "armed" for `fireAt`; "dropped" was stopped by him. */
  readonly status: 'suggested' | 'pending' | 'armed' | 'fired' | 'refused' | 'dropped';
  readonly fireAt?: number;
  readonly firedAt?: number;
  /** Why it didn't reach the simulator, or had no effect there. */
  readonly refusal?: string;
  /** Of the simulator's chat when it was sent: its line has a higher number. */
  readonly chatFloor?: number;
  /** How often it was sent; only counted once the service has taken it. */
  readonly attempt?: number;
}

export interface ActionRequest {
  readonly do: 'confirm' | 'dismiss' | 'veto';
  readonly key: string;
}

type Log = readonly AutoRaceControlLogEntry[];

/** Null while no control window is open in this browser: then nobody rules. */
export const actionLog = windowShare<Log | null, ActionRequest>('qor.race-control', null);

const emptyLog: Log = [];

/** The newest first. */
export function useActionLog(): Log {
  return useWindowShare(actionLog) ?? emptyLog;
}

/** Sends what is suggested or pending, or was refused. Like the others, it does nothing for a key that isn't on the list. */
export const confirmAction = (key: string) => actionLog.ask({ do: 'confirm', key });

/** Drops what is pending or suggested. */
export const dismissAction = (key: string) => actionLog.ask({ do: 'dismiss', key });

/** Stops what is armed. */
export const vetoAction = (key: string) => actionLog.ask({ do: 'veto', key });

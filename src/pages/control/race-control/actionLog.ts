// What the automatic race control wants to do, is about to do and has done. One window rules, all can see and stop it.
import type { Fields } from '#common/lib/isRecord.ts';
import { askDesk, readDeskPart } from '../../core/live/deskPart.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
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
  readonly carIdx?: number;
  readonly custId?: number;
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

/** So that classes restart apart, cars go to the end of the line: nobody is punished by it. */
export const isLineUp = ({ key }: Pick<AutoRaceControlLogEntry, 'key'>) => key.startsWith('lineup:');

export interface ActionRequest extends Fields {
  readonly do: 'confirm' | 'dismiss' | 'veto';
  readonly key: string;
}

type Log = readonly AutoRaceControlLogEntry[];

/** One race, as far as race control has ruled on it. */
export interface RuledRace {
  readonly sessionId: string;
  /** When the session's clock stood at 0, by the service's. */
  readonly startedAt: number;
  readonly log: Log;
  /** The keys of all that was ever in the log: it forgets its oldest entries. */
  readonly done: readonly string[];
}

const emptyLog: Log = [];

/** The newest first. */
export function useActionLog(): Log {
  return useTopic('desk', (desk) => readDeskPart<RuledRace>('raceControl', desk)?.log) ?? emptyLog;
}

const ask = (request: ActionRequest) => askDesk('raceControl', request);

/** Sends what is suggested or pending, or was refused. Like the others, it does nothing for a key that isn't on the list. */
export const confirmAction = (key: string) => ask({ do: 'confirm', key });

/** Drops what is pending or suggested. */
export const dismissAction = (key: string) => ask({ do: 'dismiss', key });

/** Stops what is armed. */
export const vetoAction = (key: string) => ask({ do: 'veto', key });

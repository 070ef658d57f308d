// How a guest's command travels, and what the room answers.
import type { CueRefusalReason } from '#common/domain/control/cues.ts';
import { isRecord } from '#common/lib/isRecord.ts';

export interface CommandEnvelope {
  /** The guest's own name for the command; the answer repeats it. */
  cmdId: string;
  /** Unchecked, as is the command. */
  protocolVersion: unknown;
  command: unknown;
}

export type RefusalReason =
  | 'control_frozen'
  | 'protocol_mismatch'
  | 'rate_limited'
  | 'invalid_args'
  | 'not_authorized'
  | 'chat_muted'
  | 'air_occupied'
  | 'cue_refused'
  | 'unknown_target';

/** Why an overlay can't be called up, and the car and lap that the reason names. */
export interface RefusedCue {
  key: string;
  why: CueRefusalReason;
  car?: string;
  lap?: number;
}

export type CommandAck = { cmdId: string } & (
  | { status: 'accepted'; result?: 'sent_for_approval' | 'aired' }
  | { status: 'rejected'; reason: RefusalReason; cue?: RefusedCue }
);

const MAX_ID_LENGTH = 64;

/** Null when nobody could be answered. */
export function readEnvelope(payload: unknown): CommandEnvelope | null {
  if (!isRecord(payload)) return null;
  const { cmdId, protocolVersion, command } = payload;
  if (typeof cmdId !== 'string' || cmdId === '' || cmdId.length > MAX_ID_LENGTH) return null;
  return { cmdId, protocolVersion, command };
}

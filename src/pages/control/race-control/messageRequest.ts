import { listeners } from '#common/lib/listeners.ts';

/** What a message of race control is about. */
export interface MessageRequest {
  readonly carNumbers: readonly string[];
  readonly lap?: number;
}

const requests = listeners<MessageRequest>();

/** Asks for a new message about these cars; the operator words and sends it. */
export const requestRaceControlMessage = requests.emit;
export const onMessageRequest = requests.subscribe;

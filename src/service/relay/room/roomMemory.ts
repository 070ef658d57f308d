// An open room as a crash leaves it: its guests still sit there, and none of them may do more than before.
import isEqual from 'fast-deep-equal';
import {
  bool,
  counter,
  field,
  filledText,
  list,
  map,
  oneOf,
  optional,
  orNull,
  type RecordOf,
  record,
  required,
  text,
  whenTrue,
} from '#common/domain/scene/section.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { settingsKeys } from '../../settings/keys.ts';
import { GUESTS_WAIT_MS, MAX_CHAT_TEXT } from './constants.ts';
import { readStewardGrants } from './guestBook.ts';

const ID_LENGTH = 200;
const id = filledText(ID_LENGTH);
const grants = field(readStewardGrants({}), readStewardGrants);

const chatEntry = record({
  id: required(counter()),
  atMs: required(counter()),
  guestId: orNull(id),
  senderLabel: text(ID_LENGTH),
  senderColor: optional(text(ID_LENGTH)),
  fromOperator: optional(bool(false)),
  kind: optional(oneOf(['system', 'aired'])),
  text: required(text(MAX_CHAT_TEXT)),
  raceControl: optional(
    record({
      place: oneOf(['request', 'aired', 'sim', 'crawl']),
      text: required(text(MAX_CHAT_TEXT)),
    }),
  ),
  important: whenTrue(),
  replyToId: optional(counter()),
  ackedAtMs: optional(counter()),
});

const roomMemory = record({
  nonce: required(id),
  roomId: required(id),
  /** When it was last known to be open. */
  aliveAtMs: counter(),
  /** Of the last board at that time. */
  seq: counter(),
  options: settingsKeys.relayOptions,
  openedWith: optional(oneOf(['key', 'session'])),
  controlFrozen: bool(true),
  stewardChatMuted: bool(false),
  publicListed: bool(false),
  publicName: orNull(text(ID_LENGTH)),
  chat: record({ epoch: text(ID_LENGTH), entries: list(chatEntry) }),
  guests: record({
    roles: map(oneOf(['director', 'timing', 'replay'])),
    stewards: map(record({ label: text(ID_LENGTH), grants })),
    invites: list(record({ id: required(id), label: text(ID_LENGTH), grants })),
    removed: list(id),
    hasLimitedGuests: bool(true),
  }),
});
export type RoomMemory = RecordOf<(typeof roomMemory)['fields']>;
export type GuestNotes = RoomMemory['guests'];

export function openRoomMemory(path: string, log: Pick<Log, 'warn'>) {
  const storage = jsonFileStorage(path);
  /** Undefined: what an earlier run left may still lie there. */
  let kept: RoomMemory | null | undefined;
  let saving: Promise<void> = Promise.resolve();

  /** Null: it is closed. */
  function keep(room: RoomMemory | null) {
    if (isEqual(room, kept)) return;
    kept = room;
    saving = saving
      .then(() => (room ? storage.write(room) : removeFile(path)))
      .catch((error) => log.warn(`[relay] the room can't be kept for a restart: ${messageOf(error)}`));
  }

  return {
    /** Null without a room whose guests may still wait. */
    async read(): Promise<RoomMemory | null> {
      const room = roomMemory.parse(await storage.read().catch(() => null));
      if (room && Date.now() - room.aliveAtMs < GUESTS_WAIT_MS) return room;
      keep(null);
      return null;
    },
    keep,
    whenSaved: () => saving,
  };
}

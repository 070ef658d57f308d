// An open room as a crash leaves it: its guests still sit there, and none of them may do more than before.
import isEqual from 'fast-deep-equal';
import {
  bool,
  field,
  filledText,
  int,
  list,
  map,
  oneOf,
  optional,
  orNull,
  type RecordOf,
  record,
  required,
  text,
} from '#common/domain/scene/section.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { settingsKeys } from '../../settings/keys.ts';
import { GUESTS_WAIT_MS } from './constants.ts';
import { readStewardGrants } from './guestBook.ts';

const ID_LENGTH = 200;
const id = filledText(ID_LENGTH);
const grants = field(readStewardGrants({}), readStewardGrants);

const roomMemory = record({
  nonce: required(id),
  roomId: required(id),
  /** When it was last known to be open. */
  aliveAtMs: int(0, 0, Number.MAX_SAFE_INTEGER),
  /** Of the last board at that time. */
  seq: int(0, 0, Number.MAX_SAFE_INTEGER),
  options: settingsKeys.relayOptions,
  openedWith: optional(oneOf(['key', 'session'])),
  controlFrozen: bool(true),
  stewardChatMuted: bool(false),
  publicListed: bool(false),
  publicName: orNull(text(ID_LENGTH)),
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
  let kept: RoomMemory | null = null;
  let saving: Promise<void> = Promise.resolve();

  return {
    /** Null without a room whose guests may still wait. */
    async read(): Promise<RoomMemory | null> {
      const room = roomMemory.parse(await storage.read().catch(() => null));
      return room && Date.now() - room.aliveAtMs < GUESTS_WAIT_MS ? room : null;
    },
    /** Null: it is closed. */
    keep(room: RoomMemory | null) {
      if (isEqual(room, kept)) return;
      kept = room;
      saving = saving
        .then(() => (room ? storage.write(room) : removeFile(path)))
        .catch((error) => log.warn(`[relay] the room can't be kept for a restart: ${messageOf(error)}`));
    },
    whenSaved: () => saving,
  };
}

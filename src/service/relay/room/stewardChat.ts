// The chat of the stewards and the operator: as old as the room, and gone with it.
import { randomUUID } from 'node:crypto';
import type { RelayAnswer, RelayDone, StewardChat, StewardChatEntry } from '#common/domain/bridge/relay.ts';
import { listeners } from '#common/lib/listeners.ts';
import { CHAT_ENTRIES, CHAT_HISTORY, MAX_CHAT_TEXT } from './constants.ts';
import type { RoomMemory } from './roomMemory.ts';

export type ChatLine = Omit<StewardChatEntry, 'id' | 'atMs' | 'ackedAtMs'>;

export type ChatEvent =
  | { kind: 'chat'; epoch: string; entry: StewardChatEntry }
  | { kind: 'ackReceipt'; epoch: string; entryId: number; ackedAtMs: number };

/** `tell`: to every steward. */
export function createStewardChat(
  operator: () => { name: string; color: string },
  tell: (event: ChatEvent) => void,
) {
  /** Empty while there is no room. Who names another one speaks of a chat that is gone. */
  let epoch = '';
  let entries: StewardChatEntry[] = [];
  let nextId = 0;
  const changes = listeners<StewardChat>();

  const get = (): StewardChat => ({ epoch, entries: [...entries] });
  const operatorName = () => operator().name.trim() || 'Broadcaster';

  function begin(next: string, before: readonly StewardChatEntry[] = []) {
    epoch = next;
    entries = [...before];
    nextId = (entries.at(-1)?.id ?? -1) + 1;
    changes.emit(get());
  }

  /** An answer to an answer belongs to the first entry of them all. */
  function threadOf(id: number | undefined): number | undefined {
    const entry = entries.find((one) => one.id === id);
    return entry?.replyToId ?? entry?.id;
  }

  function push({ replyToId, ...line }: ChatLine): StewardChatEntry {
    const thread = threadOf(replyToId);
    const entry = {
      ...line,
      id: nextId,
      atMs: Date.now(),
      ...(thread !== undefined && { replyToId: thread }),
    };
    nextId += 1;
    entries = [...entries, entry].slice(-CHAT_ENTRIES);
    tell({ kind: 'chat', epoch, entry });
    changes.emit(get());
    return entry;
  }

  return {
    get,
    push,
    onChange: changes.subscribe,
    begin: () => begin(`ep-${randomUUID()}`),
    /** Goes on where an earlier run of the same room was cut off. */
    resume: ({ epoch, entries }: RoomMemory['chat']) => begin(epoch || `ep-${randomUUID()}`, entries),
    end: () => begin(''),
    isOpen: () => epoch !== '',
    isStale: (given: string) => given !== epoch,
    history: () => ({ kind: 'chatHistory', epoch, entries: entries.slice(-CHAT_HISTORY) }),
    operatorName,

    sendAsOperator(
      given: string,
      text: string,
      replyToId?: number,
    ): RelayAnswer<{ entry: StewardChatEntry }> {
      if (!epoch) return { ok: false, error: 'no open room' };
      if (given !== epoch) return { ok: false, error: 'stale_epoch' };
      const words = text.trim();
      if (!words || words.length > MAX_CHAT_TEXT) return { ok: false, error: 'invalid text' };
      const { color } = operator();
      const entry = push({
        guestId: null,
        senderLabel: operatorName(),
        ...(color && { senderColor: color }),
        fromOperator: true,
        text: words,
        ...(replyToId !== undefined && { replyToId }),
      });
      return { ok: true, data: { entry } };
    },

    /** The sender sees that his message was read; the first time counts. */
    acknowledge(given: string, id: number): RelayDone {
      if (!epoch || given !== epoch) return { ok: false, error: 'stale_epoch' };
      const entry = entries.find((one) => one.id === id);
      if (!entry) return { ok: false, error: 'unknown entry' };
      if (entry.ackedAtMs !== undefined) return { ok: true };
      const ackedAtMs = Date.now();
      entries = entries.map((one) => (one === entry ? { ...one, ackedAtMs } : one));
      tell({ kind: 'ackReceipt', epoch, entryId: id, ackedAtMs });
      changes.emit(get());
      return { ok: true };
    },
  };
}
export type StewardChatDesk = ReturnType<typeof createStewardChat>;

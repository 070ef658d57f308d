// Admits, refuses and answers what guests ask for. Every answer is noted before it is sent.
import type { StewardGrants } from '#common/domain/bridge/relay.ts';
import { isRelayProtocol, usualStewardGrants } from '#common/domain/remote.ts';
import type { Log } from '../../lib/log.ts';
import {
  type CommandAck,
  type CommandEnvelope,
  type RefusalReason,
  readEnvelope,
} from '../protocol/commandAnswers.ts';
import { parseRemoteCommand } from '../protocol/parseRemoteCommand.ts';
import { COMMAND_LIMIT, HEARD_LIMIT, REMEMBERED_COMMANDS } from './constants.ts';
import type { GuestChannel, RemoteCommand } from './contracts.ts';
import type { GuestBook } from './guestBook.ts';

export interface CommandSender {
  guestId: string;
  steward: boolean;
}

/**
 * A refusal has the fields of a rejected answer save cmdId and status, which handle adds before
 * sending.
 */
export type Outcome =
  | { ok: true; result?: 'sent_for_approval' | 'aired' }
  | ({ ok: false } & Omit<Extract<CommandAck, { status: 'rejected' }>, 'cmdId' | 'status'>);

export interface CommandDeskOptions {
  guests: GuestBook;
  /** Whether the room listens to the guest on that channel. */
  isAttached(guestId: string, channel: GuestChannel): boolean;
  isFrozen(): boolean;
  isChatMuted(): boolean;
  carryOut(command: RemoteCommand, sender: CommandSender): Outcome;
  answer(guestId: string, ack: CommandAck): void;
  /** Somebody asks whom the backend hasn't told of. */
  askWhoIsHere(): void;
  /** What the log tells of the room beside the command. */
  describe(): { room: string; seq: number };
  log: Pick<Log, 'info'>;
}

export const refuse = (reason: RefusalReason): Outcome => ({ ok: false, reason });

/** How often a steward may do what others see at once. */
const stewardLimits = {
  chat: { most: 10, withinMs: 5000 },
  important: { most: 3, withinMs: 30_000 },
  directAir: { most: 2, withinMs: 60_000 },
  raceAdmin: { most: 3, withinMs: 10_000 },
} as const;
type StewardLimit = keyof typeof stewardLimits;

/**
 * A command passes through handle, decide and refusalOf in turn, each of which may end it, before
 * carryOut runs. handle then logs the outcome and answers the guest. seen and spent hold what is
 * remembered per guest between calls; reset empties both, while forget drops the ids alone.
 */
export function createCommandDesk(options: CommandDeskOptions) {
  const { guests, log } = options;
  /** The latest ids of each guest, oldest first. */
  const seen = new Map<string, Set<string>>();
  const spent = createAllowances();
  let counts = { accepted: 0, refused: 0 };

  function audit(
    guestId: string,
    cmdId: string,
    status: CommandAck['status'] | 'dropped',
    details: { kind?: string | undefined; reason?: string },
  ) {
    // 'dropped' counts as refused too.
    if (status === 'accepted') counts.accepted += 1;
    else counts.refused += 1;
    const { room, seq } = options.describe();
    const line = { room, guestId, role: 'controller', cmdId, ...details, status, seq, t: Date.now() };
    log.info(`[relay] cmd ${JSON.stringify(line)}`);
  }

  // Notes the id as it asks, so a second call with the same one yields true. With 256 ids kept,
  // the 257th pushes out the first, which would then pass as new.
  function isRepeated(guestId: string, cmdId: string): boolean {
    const ids = seen.get(guestId) ?? new Set();
    seen.set(guestId, ids);
    if (ids.has(cmdId)) return true;
    ids.add(cmdId);
    const [oldest] = ids;
    if (ids.size > REMEMBERED_COMMANDS && oldest !== undefined) ids.delete(oldest);
    return false;
  }

  function hasRight(command: RemoteCommand, { guestId, steward }: CommandSender): boolean {
    if (guests.isDenied(guestId, steward, command.kind)) return false;
    // Controllers need no grants once the denial check has passed. A steward without an entry in
    // the book gets the usual grants.
    return !steward || isGranted(command, guests.steward(guestId)?.grants ?? usualStewardGrants);
  }

  /** Why the command isn't carried out, or null. */
  function refusalOf(command: RemoteCommand, { guestId, steward }: CommandSender): RefusalReason | null {
    // Whoever the backend hasn't told of is refused now, and the guest list is asked for. Trying
    // again takes a new id, as this one is remembered.
    if (!steward && guests.mustWait(guestId)) {
      options.askWhoIsHere();
      return 'not_authorized';
    }
    if (!hasRight(command, { guestId, steward })) return 'not_authorized';
    if (!steward) return null;
    if (command.kind === 'stewardChat' && options.isChatMuted()) return 'chat_muted';
    const limits = limitsOf(command);
    // All limits are looked at before one is noted, so a refusal uses up nothing here. After 3
    // important messages within 30 s the fourth is refused without adding to the chat count.
    const isWithin = limits.every((limit) => spent.has(`${guestId}:${limit}`, stewardLimits[limit]));
    if (!isWithin) return 'rate_limited';
    for (const limit of limits) spent.note(`${guestId}:${limit}`);
    return null;
  }

  /** Null for what was asked before. */
  function decide(
    sender: CommandSender,
    { cmdId, protocolVersion }: CommandEnvelope,
    command: RemoteCommand | null,
  ): Outcome | null {
    const { guestId, steward } = sender;
    const isChat = steward && command?.kind === 'stewardChat';
    // Stewards may go on chatting while control is frozen. This refusal and the next come before
    // the id is noted, so the same id may be sent again once the freeze is over.
    if (options.isFrozen() && !isChat) return refuse('control_frozen');
    if (!isRelayProtocol(protocolVersion)) return refuse('protocol_mismatch');
    // From here on an id is used up even if the command is refused: repeating it gives no answer
    // and no second run.
    if (isRepeated(guestId, cmdId)) return null;
    if (!spent.has(guestId, COMMAND_LIMIT)) return refuse('rate_limited');
    spent.note(guestId);
    if (!command) return refuse('invalid_args');
    const reason = refusalOf(command, sender);
    return reason ? refuse(reason) : options.carryOut(command, sender);
  }

  return {
    /** Whether he could still ask for what he has begun. */
    isAllowed(command: RemoteCommand, sender: CommandSender): boolean {
      const { guestId, steward } = sender;
      // A steward who is no longer in the book counts as gone, though hasRight alone would give
      // him the usual grants.
      const isGone = guests.isRemoved(guestId) || (steward && !guests.steward(guestId));
      return !isGone && !options.isFrozen() && hasRight(command, sender);
    },
    counts: () => counts,
    reset() {
      seen.clear();
      spent.reset();
      counts = { accepted: 0, refused: 0 };
    },
    /** How much he has asked for still counts: else he could leave and come back for more. */
    forget: (guestId: string) => void seen.delete(guestId),

    handle(guestId: string, payload: unknown, channel: GuestChannel): void {
      const heard = `${guestId}:heard`;
      // Beyond the limit nothing is logged or answered. Of 70 commands with new ids within 5 s, 60
      // are heard: 30 pass COMMAND_LIMIT and 30 are answered with rate_limited.
      if (!spent.has(heard, HEARD_LIMIT)) return;
      spent.note(heard);
      if (!options.isAttached(guestId, channel)) {
        audit(guestId, '', 'dropped', { reason: 'not_attached' });
        return;
      }
      const envelope = readEnvelope(payload);
      if (!envelope) return;
      const { cmdId } = envelope;
      const command = parseRemoteCommand(envelope.command);
      // The channel decides who is a steward, not the payload, and isAttached has confirmed above
      // that the room listens to the guest there.
      const outcome = decide({ guestId, steward: channel === 'scmd' }, envelope, command);
      if (!outcome) return;
      const { ok, ...details } = outcome;
      const status = ok ? 'accepted' : 'rejected';
      audit(guestId, cmdId, status, { kind: command?.kind, ...(!outcome.ok && { reason: outcome.reason }) });
      options.answer(guestId, { cmdId, status, ...details } as CommandAck);
    },
  };
}

function isGranted(command: RemoteCommand, grants: StewardGrants): boolean {
  switch (command.kind) {
    case 'stewardChat':
      return grants.chat && (!command.important || grants.important);
    case 'stewardMessage':
      return grants.approvalMessage;
    case 'stewardDirectAir':
      return grants.directAir;
    case 'raceAdmin':
      return grants.raceAdmin;
    default:
      return true;
  }
}

function limitsOf(command: RemoteCommand): StewardLimit[] {
  switch (command.kind) {
    case 'stewardChat':
      // An important message counts against both limits, so 3 of them within 5 s leave 7 places
      // for plain chat.
      return command.important ? ['chat', 'important'] : ['chat'];
    case 'stewardDirectAir':
      return ['directAir'];
    case 'raceAdmin':
      return ['raceAdmin'];
    default:
      return [];
  }
}

/** Counts within a window that moves on with the time. */
function createAllowances() {
  const times = new Map<string, number[]>();
  return {
    has(key: string, { most, withinMs }: { most: number; withinMs: number }): boolean {
      // Old times are dropped and the list is stored even when empty, because note adds to a
      // stored list and does nothing for a key that has none. So has must come before note.
      const recent = (times.get(key) ?? []).filter((at) => Date.now() - at < withinMs);
      times.set(key, recent);
      return recent.length < most;
    },
    note: (key: string) => void times.get(key)?.push(Date.now()),
    reset: () => times.clear(),
  };
}

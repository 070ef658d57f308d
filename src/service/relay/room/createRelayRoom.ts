// The room in which guests follow the race and steer the show: one at a time, on the hosted backend. It outlives a cut
// connection and a token that has run out.
import { randomUUID } from 'node:crypto';
import type { RelayHealth, RelayStatus } from '#common/domain/bridge/relay.ts';
import type { RelayOptions, Settings } from '#common/domain/settings.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { HostedBackend } from '../../league/hosted/contracts.ts';
import type { Log } from '../../lib/log.ts';
import { parseViewerControl } from '../protocol/viewerControl.ts';
import { closedRelayStatus } from './closedRelayStatus.ts';
import { type CommandSender, createCommandDesk, type Outcome } from './commandDesk.ts';
import { GUESTS_WAIT_MS, HEARTBEAT_MS, REFRESH_LEAD_MS, RESUME_MS, UNKNOWN_BOARDS } from './constants.ts';
import type { PresentGuest, RemoteCommand, RoomParts, RoomView } from './contracts.ts';
import { createGuestBook } from './guestBook.ts';
import { createGuestConnection } from './guestConnection.ts';
import { createGuestDoor } from './guestDoor.ts';
import { createRaceControlLog } from './raceControlLog.ts';
import { describeFailure, type HostToken, readHostToken, readRoomLease, readRoomRate } from './roomLease.ts';
import { createRoomManagement } from './roomManagement.ts';
import type { RoomMemory } from './roomMemory.ts';
import type { ShowCommandsOptions } from './showCommands.ts';
import { createStewardChat } from './stewardChat.ts';
import { createViewerAccess } from './viewerAccess.ts';

export interface RelayRoomOptions {
  parts: RoomParts;
  hosted: Pick<HostedBackend, 'call'>;
  /** The public page on which guests join. */
  viewerPage: string;
  /** Why no room may be opened here, or null. */
  refusal(): string | null;
  /** The operator's name and colour in the stewards' chat. */
  operator(): Settings['stewardOperator'];
  showCommands(room: ShowCommandsOptions): (command: RemoteCommand, sender: CommandSender) => Outcome;
  /** Somebody's rights may have changed: what he has begun then goes on air only with the operator's yes. */
  holdMessages(): void;
  /** What the public list of rooms tells of this one. */
  listing(): Readonly<Record<string, string>> | null;
  noteServiceFailure(area: string): void;
  /** For `resume`, in case this run ends without closing the room; null once it is closed. */
  remember(room: RoomMemory | null): void;
  log: Pick<Log, 'info' | 'warn'>;
}

const NEW_LINK = 'relay reconnected on a NEW room link (old room expired) — reshare the link';

export type RelayRoom = ReturnType<typeof createRelayRoom>;

/**
 * status, token, run and the other variables below are shared by the inner functions. The parts
 * call each other through functions that name constants declared further down, which works as long
 * as none of these runs before the last part is built. A change of status goes through emit,
 * except in close, which sets it directly and announces it afterwards.
 */
export function createRelayRoom(options: RelayRoomOptions) {
  const { parts, hosted, log } = options;
  const changes = listeners<RelayStatus>();
  let status: RelayStatus = closedRelayStatus;
  /** Null while there is no room. */
  let token: HostToken | null = null;
  /** The backend gives the same room to who names the same one again. */
  let nonce: string = randomUUID();
  /** Counts the rooms: what was asked for an earlier one changes nothing any more. */
  let run = 0;
  let limits: Pick<RelayOptions, 'maxViewers' | 'maxControllers'> = { maxViewers: 0, maxControllers: 0 };
  let heartbeat: NodeJS.Timeout | undefined;
  let isBeating = false;
  let alive = { aliveAtMs: 0, seq: 0 };
  let farewell: Promise<unknown> = Promise.resolve();
  /** A crash left it open; null once that is settled. */
  let abandoned: RoomMemory | null = null;
  let since = { openedAt: 0, heartbeatAt: 0, refreshFailures: 0, reconnects: 0 };

  const guests = createGuestBook(log);
  const chat = createStewardChat(options.operator, (event) => {
    for (const guestId of connection.attachedTo('scmd')) connection.tell(guestId, 'guest-event', event);
  });
  const connection = createGuestConnection({
    open: parts.transport,
    // Read anew at each call, so a connection made after a renewal or a change of room gets the
    // present token and id.
    access: () => (token && status.state === 'open' ? { roomId: status.roomId, token: token.access } : null),
    listener: {
      presence: followPresence,
      command: (...command) => desk.handle(...command),
      control: followBackend,
    },
    onConnected() {
      const { cut, lastError } = status;
      // lastError goes with the cut if both hold the same text. Another text stays, such as the
      // news that the room was reconnected after a token lapse, which reopen sets before the line
      // is back.
      if (cut) emit({ cut: null, lastError: lastError === cut ? null : lastError });
      publishing.forceKey();
      publishing.repeatStatus();
    },
    onLost(message, delayMs) {
      since.reconnects += 1;
      options.noteServiceFailure('relay');
      const seconds = Math.round(delayMs / 1000);
      noteCut(`transport: ${message} (reconnecting in ${seconds}s)`);
      log.warn(`[relay] transport error: ${message} — reconnect in ${delayMs}ms`);
    },
    onStewardBack: (guestId) => door.tellRights(guestId),
  });
  const door = createGuestDoor({
    guests,
    chat,
    connection,
    log,
    async listGuests() {
      const answer = await management.manage({ action: 'listGuests' });
      return answer.ok && Array.isArray(answer.data.guests) ? answer.data.guests : null;
    },
    places: () => limits.maxControllers,
    onChange: () => emit({ guests: door.describe() }),
    onLeft: (guestId) => desk.forget(guestId),
  });
  const management = createRoomManagement({
    hosted,
    guests,
    emit,
    watch,
    linkTo,
    listing: options.listing,
    status: () => status,
    dismiss: door.dismiss,
    readmit: door.readmit,
  });
  const logRaceControl = createRaceControlLog(chat, door.labelOf, log);
  const desk = createCommandDesk({
    guests,
    log,
    isAttached: connection.isAttached,
    isFrozen: () => status.controlFrozen,
    isChatMuted: () => status.stewardChatMuted,
    carryOut: options.showCommands({
      ...{ labelOf: door.labelOf, chat: chat.push, logRaceControl },
      // Lets a command that waits be checked again later: the room may have closed or the guest
      // lost his right since. desk is named inside its own options, but read after it exists.
      isAllowed: (command, sender) => status.state !== 'closed' && desk.isAllowed(command, sender),
    }),
    answer: (guestId, ack) => connection.tell(guestId, 'ack', ack),
    askWhoIsHere: () => void door.refresh(),
    describe: () => ({ room: status.roomId, seq: publishing.seq }),
  });
  const viewers = createViewerAccess({
    hosted,
    log,
    create: parts.viewers,
    onOpen: () => publishing.restart(),
  });
  // Getters, so that publishing sees the present values: status is replaced at each change, and a
  // copied reference would go stale.
  const view: RoomView = {
    get status() {
      return status;
    },
    get presence() {
      return door.present();
    },
    get transport() {
      return connection.transport;
    },
    get viewers() {
      return viewers.publisher;
    },
    emit,
    reconnect: connection.lose,
  };
  const publishing = parts.publishing(view);
  chat.onChange(remember);

  const getStatus = (): RelayStatus => ({ ...status, guests: [...status.guests] });

  // Replaces the status, then saves it before the listeners hear of it. An empty patch is allowed:
  // it announces what was set directly.
  function emit(patch: Partial<RelayStatus>) {
    status = { ...status, ...patch };
    remember();
    options.holdMessages();
    changes.emit(getStatus());
  }

  // The same text in both fields is what lets onConnected clear lastError together with the cut.
  function noteCut(cut: string) {
    emit({ cut, lastError: cut });
  }

  function remember() {
    // Other states save nothing, so the memory of an abandoned room survives while its opening is
    // still failing.
    if (!token || status.state !== 'open') return;
    const { roomId, accessMode, publicColumns } = status;
    const { controlFrozen, stewardChatMuted, publicListed, publicName, openedWith } = status;
    options.remember({
      nonce,
      roomId,
      ...alive,
      options: { accessMode, publicColumns, ...limits },
      controlFrozen,
      stewardChatMuted,
      publicListed,
      publicName,
      ...(openedWith && { openedWith }),
      chat: chat.get(),
      guests: guests.notes(),
    });
  }

  function noteAlive() {
    alive = { aliveAtMs: Date.now(), seq: publishing.seq };
  }

  /** Tells later whether the room of now has closed since. */
  function watch(): () => boolean {
    // close and leave raise run. Whoever starts at run 3 and waits through a close finds 4
    // afterwards, and must then leave status and token alone.
    const current = run;
    return () => current !== run;
  }

  function fail(lastError: string): RelayStatus {
    emit({ state: 'error', lastError, stranded: abandoned && 'waiting' });
    return getStatus();
  }

  function linkTo(code: string, version: number): string {
    return `${options.viewerPage}#room=${encodeURIComponent(code)}&v=${version}`;
  }

  async function askForRoom(accessMode: string) {
    const reply = await hosted.call('relay-open', { nonce, accessMode, ...limits });
    // An accepted reply without a readable lease fails as 'bad response'. In a failure, code is
    // the bare reason for callers to compare and error the text that open puts into the status.
    const lease = reply.ok ? readRoomLease(reply.body) : null;
    if (lease) return { ok: true, ...lease } as const;
    return {
      ok: false,
      code: reply.ok ? 'bad response' : reply.error,
      error: describeFailure(reply),
    } as const;
  }

  async function open(
    { accessMode, publicColumns, ...given }: RelayOptions,
    openedWith?: RelayStatus['openedWith'],
  ): Promise<RelayStatus> {
    const refusal = options.refusal();
    if (refusal) return fail(refusal);
    // A second call while the first is waiting must not ask for another room. After an error the
    // state is neither of these, so a new try goes on.
    if (status.state === 'open' || status.state === 'opening') return getStatus();
    emit({ state: 'opening', lastError: null });
    limits = { maxViewers: given.maxViewers, maxControllers: given.maxControllers };
    const hasClosed = watch();
    const answer = await askForRoom(accessMode);
    // Closed while the request was out: close may not have known the room's id then, so the room
    // that the backend has just opened is given back here.
    if (hasClosed()) {
      if (answer.ok) await giveBack(answer.room.roomId);
      return getStatus();
    }
    if (!answer.ok) {
      if (answer.code !== 'NOT_SIGNED_IN') options.noteServiceFailure('relay');
      return fail(answer.error);
    }
    token = answer.token;
    since = { openedAt: Date.now(), heartbeatAt: 0, refreshFailures: 0, reconnects: 0 };
    const { room } = answer;
    const before = abandoned;
    abandoned = null;
    const isBack = before?.roomId === room.roomId;
    if (isBack) {
      // The saved number can be a heartbeat old, and guests may have seen later boards. With 4200
      // saved, numbering goes on after 5200.
      publishing.goOnAfter(before.seq + UNKNOWN_BOARDS);
      chat.resume(before.chat);
    } else {
      if (before) guests.forgetStewards();
      chat.begin();
    }
    // Must come before emit, which saves alive: the time and number from before the opening would
    // be stored otherwise.
    noteAlive();
    // Later spreads win: the closed status clears what an earlier room left, then the lease and
    // the options fill it. Of an abandoned room the listing, name and freeze are carried over even
    // to a new link, the chat mute only to the same room.
    emit({
      ...closedRelayStatus,
      state: 'open',
      ...room,
      viewerLink: linkTo(room.roomCode, room.codeVersion),
      ...{
        accessMode,
        publicColumns,
        lastError: before && (isBack ? 'relay reconnected after a restart' : NEW_LINK),
      },
      stranded: before && !isBack ? 'oldLink' : null,
      ...(openedWith && { openedWith }),
      ...(before && {
        publicListed: before.publicListed,
        publicName: before.publicName,
        controlFrozen: before.controlFrozen,
        stewardChatMuted: isBack && before.stewardChatMuted,
      }),
    });
    heartbeat = setInterval(() => void beat(), HEARTBEAT_MS);
    // Each step may take long enough for the room to be closed, so hasClosed is asked again after
    // it. Publishing starts last, once the line and the viewers' grant have been tried.
    await connection.connect();
    if (!hasClosed()) await viewers.renew(status.roomId, hasClosed);
    if (hasClosed()) return getStatus();
    publishing.start();
    void management.refreshListing();
    log.info(`[relay] room open: ${room.roomCode} (ceiling ${room.rateCeilingHz} Hz)`);
    return getStatus();
  }

  /** Opens the room that an earlier run left, for the same guests with the same rights. */
  async function resume(room: RoomMemory) {
    if (status.state !== 'closed') return;
    if (options.refusal()) {
      // Nobody would ever come back to it.
      options.remember(null);
      await giveBack(room.roomId);
      return;
    }
    // Nonce and guests must be in place before the first request: the nonce leads the backend to
    // the old room, and the rights have to be known when guests appear.
    abandoned = room;
    nonce = room.nonce;
    guests.restore(room.guests);
    log.info('[relay] the last run left a room open — opening it again');
    await openAgain(room);
  }

  /** The network or the account may not be there yet. */
  async function openAgain(room: RoomMemory) {
    // A successful opening or a close sets abandoned to null, which ends the retries. The timer
    // below is therefore set after a success too, and then finds nothing to do.
    if (abandoned !== room) return;
    if (Date.now() - room.aliveAtMs >= GUESTS_WAIT_MS) return void close();
    await open(room.options, room.openedWith);
    setTimeout(() => void openAgain(room), RESUME_MS).unref();
  }

  /** Closed at once for everybody here; resolves when the backend knows it too. */
  function close(): Promise<unknown> {
    if (status.state === 'closed') return farewell;
    // Read before the fields are cleared. An abandoned room that hasn't opened again has no token,
    // so its id comes from the memory.
    const openRoom = token ? status.roomId : abandoned?.roomId;
    run += 1;
    clearInterval(heartbeat);
    publishing.stop();
    [token, nonce, abandoned] = [null, randomUUID(), null];
    options.remember(null);
    for (const part of [guests, desk]) part.reset();
    door.close();
    chat.end();
    // Set before describeStatus is called, so that the last message to guests is made from the
    // closed status. The empty emit below announces it to listeners once the parts have been told
    // to close.
    status = closedRelayStatus;
    const left = Promise.all([connection.close(publishing.describeStatus()), viewers.close()]);
    emit({});
    log.info('[relay] room closed');
    // relay-close waits for both partings, so that guests can still read the goodbye.
    farewell = left.then(() => (openRoom ? giveBack(openRoom) : undefined));
    return farewell;
  }

  /** The program starts again at once: the room stays open, and its guests wait for it as after a crash. */
  async function leave(): Promise<unknown> {
    if (abandoned) return;
    if (!token || status.state !== 'open') return close();
    // The next run counts its 15 minutes from here and not from the last heartbeat.
    noteAlive();
    remember();
    run += 1;
    clearInterval(heartbeat);
    // Taken while the status still says open, and no relay-close follows, so guests go on waiting.
    const last = publishing.describeStatus();
    publishing.stop();
    return connection.close(last);
  }

  const giveBack = (roomId: string) => hosted.call('relay-close', { roomId });

  async function beat() {
    // A slow answer can outlast the 30 s until the next beat; a second request could then send the
    // same refresh token again.
    if (isBeating || status.state !== 'open' || !token) return;
    noteAlive();
    remember();
    isBeating = true;
    const hasClosed = watch();
    try {
      const { refresh, expiresAtMs } = token;
      // 0 stands for an end that isn't known. With 120 s left nothing is asked yet, with 90 s the
      // refresh token goes along.
      const isEnding = expiresAtMs > 0 && expiresAtMs - Date.now() < REFRESH_LEAD_MS;
      const reply = await hosted.call('relay-heartbeat', {
        roomId: status.roomId,
        ...(isEnding && refresh && { refreshToken: refresh }),
      });
      // Without a sign-in nothing is noted and reopen isn't tried; a later beat asks again.
      if (hasClosed() || (!reply.ok && reply.error === 'NOT_SIGNED_IN')) return;
      if (reply.ok) {
        await takeBeat(reply.body);
      } else if (reply.error === 'ROOM_CLOSED') {
        log.info(`[relay] heartbeat refused (${reply.error}) — closing`);
        void close();
      } else {
        since.refreshFailures += 1;
        // The first word matters: takeBeat clears an error that starts with it.
        emit({ lastError: `heartbeat: ${reply.error}` });
      }
      // Reads token anew, as takeBeat may have put a later end there. This also runs after a
      // timeout, which is how a room gets back when its token ended during a long outage.
      if (!hasClosed() && token.expiresAtMs > 0 && Date.now() >= token.expiresAtMs) await reopen();
    } finally {
      isBeating = false;
    }
  }

  async function takeBeat(reply: Fields) {
    const hasClosed = watch();
    since.heartbeatAt = Date.now();
    const renewed = token && readHostToken(reply, token);
    if (renewed) {
      token = renewed;
      // A line that was cut with the old token doesn't come back by itself.
      if (status.cut) await connection.renew();
      else void connection.setToken(renewed.access);
      if (hasClosed()) return;
    }
    // While the line is still cut, its message comes back in place of the heartbeat's.
    if (status.lastError?.startsWith('heartbeat')) emit({ lastError: status.cut });
    if (typeof reply.capsVersion === 'number') takeRate(readRoomRate(reply));
    await viewers.renew(status.roomId, hasClosed);
    if (hasClosed()) return;
    void management.refreshListing();
    if (door.needsRefresh()) void door.refresh();
  }

  /** The token has run out. The backend knows the room by its nonce, unless it was away for too long. */
  async function reopen() {
    const hasClosed = watch();
    log.info('[relay] host relay token lapsed — re-opening on the same nonce');
    noteCut('relay token expired — reconnecting room…');
    const answer = await askForRoom(status.accessMode);
    if (hasClosed()) {
      if (answer.ok) await giveBack(answer.room.roomId);
      return;
    }
    if (!answer.ok) {
      options.noteServiceFailure('relay');
      // The old token stays, so the next beat finds it ended and comes here again.
      noteCut(`relay re-open failed: ${answer.code} — retrying`);
      return;
    }
    const { room } = answer;
    const isNew = room.roomCode !== status.roomCode;
    token = answer.token;
    // Comes before emit, so that door.describe no longer lists the old guests and the new room is
    // saved with its own chat.
    if (isNew) leaveOldRoom();
    // Token and status must both be new before connection.renew, which reads them through access.
    // A lease with version 0 keeps the known version, so that an older rate push isn't taken for
    // news.
    emit({
      ...room,
      viewerLink: linkTo(room.roomCode, room.codeVersion),
      capsVersion: room.capsVersion || status.capsVersion,
      lastError: isNew ? NEW_LINK : 'relay reconnected after a token lapse',
      ...(isNew && { stewardChatMuted: false, stranded: 'oldLink', guests: door.describe() }),
    });
    await connection.renew();
    if (!hasClosed()) await viewers.renew(status.roomId, hasClosed);
    log.info(`[relay] room re-opened after token loss: ${room.roomCode}`);
  }

  /** Its guests stay behind, and what was written for viewers goes. */
  function leaveOldRoom() {
    void viewers.close();
    connection.forgetGuests();
    guests.forgetStewards();
    door.close();
    chat.begin();
    publishing.startNewRoom();
  }

  function followPresence(given: readonly PresentGuest[]) {
    const joined = door.follow(given);
    // Without guests the room is paused, unless there is a publisher for viewers: then boards are
    // still needed.
    emit({ guests: door.describe(), paused: door.present().length === 0 && !viewers.publisher });
    // Newcomers haven't had the earlier boards, so a key is forced for them; a controller among
    // them is greeted as well.
    if (joined.length > 0) publishing.forceKey();
    if (joined.some(({ role }) => role === 'controller')) publishing.greetController();
    publishing.restart();
  }

  function followBackend(payload: unknown) {
    const message = parseViewerControl(payload);
    if (message?.kind === 'close') {
      log.info('[relay] admin close via control topic');
      void close();
    } else if (message && takeRate(message)) {
      const { rateCeilingHz, rateAuthority, capsVersion } = message;
      log.info(`[relay] admin rate push: ${rateCeilingHz} Hz (${rateAuthority}), caps v${capsVersion}`);
    }
  }

  /** False for what is known already. */
  function takeRate({ rateCeilingHz, rateAuthority, capsVersion }: ReturnType<typeof readRoomRate>): boolean {
    // The same news may come twice or late. With version 2 known, another 2 is ignored even if its
    // rate differs; 3 is taken.
    if (capsVersion <= status.capsVersion) return false;
    emit({ rateCeilingHz, rateAuthority, capsVersion });
    publishing.restart();
    return true;
  }

  return {
    getStatus,
    onStatus: changes.subscribe,
    open,
    resume,
    close,
    leave,
    logRaceControl,
    chat,
    publishing,
    manage: management.manage,
    setPublicListed: management.setPublicListed,
    setGuestRole: door.setRole,
    setStewardGrants: door.setGrants,
    setControlFrozen(on: boolean) {
      if (on === status.controlFrozen) return;
      emit({ controlFrozen: on });
      log.info(`[relay] control ${on ? 'FROZEN by host — remote commands rejected' : 'unfrozen by host'}`);
    },
    setPublicColumns(on: boolean) {
      emit({ publicColumns: on });
      publishing.forceKey();
    },
    setStewardChatMuted(on: boolean) {
      emit({ stewardChatMuted: on });
      log.info(`[relay] steward chat ${on ? 'MUTED' : 'unmuted'} by host`);
    },

    getHealth(): RelayHealth {
      const now = Date.now();
      // Null means never, which an age of 0 s couldn't tell apart from just now.
      const ageSec = (at: number) => (at === 0 ? null : Math.round((now - at) / 1000));
      const { accepted, refused } = desk.counts();
      return {
        state: status.state,
        realtime: connectionState(),
        uptimeSec: ageSec(since.openedAt) ?? 0,
        hostTokenExpiresInSec: token?.expiresAtMs ? Math.round((token.expiresAtMs - now) / 1000) : null,
        lastHeartbeatAgeSec: ageSec(since.heartbeatAt),
        lastPublishAgeSec: ageSec(publishing.lastWriteAtMs),
        lastKeyframeAgeSec: ageSec(publishing.lastKeyAtMs),
        seq: publishing.seq,
        controllers: connection.attachedTo('cmd').length,
        subscribers: door.present().length,
        commandCount: accepted,
        rejectedCount: refused,
        refreshFailures: since.refreshFailures,
        reconnects: since.reconnects,
        effectiveHz: status.effectiveRateHz,
        heapUsedMb: Math.round(process.memoryUsage().heapUsed / 2 ** 20),
      };
    },
  };

  function connectionState(): RelayHealth['realtime'] {
    if (status.state !== 'open') return 'idle';
    if (connection.isRetrying()) return 'reconnecting';
    // Open, but with neither a line nor a retry pending, counts as failed.
    return connection.transport ? 'connected' : 'failed';
  }
}

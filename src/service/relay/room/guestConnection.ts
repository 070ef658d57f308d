// The line to the guests. A cut one is opened again, and whoever was heard before is heard again.
import { messageOf } from '#common/lib/messageOf.ts';
import { GOODBYE_MS, LONGEST_RECONNECT_MS, RECONNECT_MS, RECONNECT_SPREAD } from './constants.ts';
import type { GuestChannel, RelayListener, RelayTransport } from './contracts.ts';

export interface GuestConnectionOptions {
  open(): RelayTransport;
  /** Null while there is no room. */
  access(): { roomId: string; token: string } | null;
  listener: RelayListener;
  onConnected(): void;
  /** The next attempt comes by itself after `delayMs`. */
  onLost(message: string, delayMs: number): void;
  /** After a cut: the guest has missed what was said meanwhile. */
  onStewardBack(guestId: string): void;
}

/**
 * The current transport serves as the token of validity: work that outlives an await compares its
 * own line with it before touching shared state. The attached sets outlive a cut, so that
 * reconnect knows whom to attach again.
 */
export function createGuestConnection(options: GuestConnectionOptions) {
  const { listener } = options;
  let transport: RelayTransport | null = null;
  const attached: Record<GuestChannel, Set<string>> = { cmd: new Set(), scmd: new Set() };
  let attempts = 0;
  let retry: NodeJS.Timeout | undefined;

  async function connect(): Promise<boolean> {
    const access = options.access();
    if (!access) return false;
    const line = options.open();
    transport = line;
    // Once reconnect or close has replaced the transport, late events from this line no longer
    // reach the listener.
    const isCurrent = () => transport === line;
    try {
      await line.connect(access.roomId, access.token, {
        presence: (guests) => isCurrent() && listener.presence(guests),
        command: (...command) => isCurrent() && listener.command(...command),
        control: (payload) => isCurrent() && listener.control(payload),
      });
    } catch (error) {
      if (isCurrent()) lose(error);
      return false;
    }
    // The line was replaced while it was connecting, so it is closed here and neither resets the
    // attempts nor reports a connection.
    if (!isCurrent()) {
      await hangUp(line);
      return false;
    }
    attempts = 0;
    options.onConnected();
    return true;
  }

  function lose(error: unknown) {
    // A pending retry absorbs further losses, so one cut reported twice neither schedules two
    // timers nor doubles the delay twice.
    if (retry || !options.access()) return;
    // With attempts at 0, 1 and 2 the base is one, two and four times RECONNECT_MS, up to the cap.
    // The random part is added after the cap, so the delay can exceed LONGEST_RECONNECT_MS.
    const base = Math.min(LONGEST_RECONNECT_MS, RECONNECT_MS * 2 ** attempts);
    attempts += 1;
    const delayMs = base + Math.floor(Math.random() * base * RECONNECT_SPREAD);
    options.onLost(messageOf(error), delayMs);
    retry = setTimeout(reconnect, delayMs);
  }

  async function reconnect() {
    clearTimeout(retry);
    // Must be cleared before connecting, or lose would take the retry for pending and schedule
    // none if this attempt fails.
    retry = undefined;
    const old = transport;
    transport = null;
    await hangUp(old);
    // Taken before connecting: guests attached while the new line opens go through attach
    // themselves, whereas for these attach would answer true without reaching the new line.
    const before = { cmd: [...attached.cmd], scmd: [...attached.scmd] };
    // Somebody else was faster.
    if (transport || !(await connect())) return;
    for (const channel of ['cmd', 'scmd'] as const) {
      for (const guestId of before[channel]) {
        // He was detached while the line was opening.
        if (!attached[channel].has(guestId)) continue;
        void listen(guestId, channel).then((isHeard) => {
          if (isHeard && channel === 'scmd') options.onStewardBack(guestId);
        });
      }
    }
  }

  /** Who can't be heard counts as not attached, and is tried again when guests come and go. */
  async function listen(guestId: string, channel: GuestChannel): Promise<boolean> {
    const line = transport;
    try {
      await line?.attach(guestId, channel);
      return line !== null && line === transport;
    } catch {
      // A failure on an old line must not erase the mark, which the newer line may rely on.
      // Without any line the mark also stays, and the next reconnect takes it up.
      if (line === transport) attached[channel].delete(guestId);
      return false;
    }
  }

  return {
    connect,
    lose,
    /** With another token or room. */
    async renew() {
      attempts = 0;
      await reconnect();
    },
    get transport() {
      return transport;
    },
    isRetrying: () => retry !== undefined,
    setToken: async (token: string) => transport?.setToken(token).catch(() => {}),

    isAttached: (guestId: string, channel: GuestChannel) => attached[channel].has(guestId),
    attachedTo: (channel: GuestChannel) => [...attached[channel]],
    async attach(guestId: string, channel: GuestChannel): Promise<boolean> {
      if (attached[channel].has(guestId)) return true;
      // Marked before the wait, so a second call meanwhile doesn't attach twice; it gets true even
      // though the first may still fail.
      attached[channel].add(guestId);
      return listen(guestId, channel);
    },
    detach(guestId: string, channel: GuestChannel) {
      if (attached[channel].delete(guestId)) transport?.detach(guestId, channel).catch(() => {});
    },
    forgetGuests() {
      for (const ids of Object.values(attached)) ids.clear();
    },
    /** What doesn't arrive isn't said again. */
    tell(guestId: string, event: 'ack' | 'guest-event', payload: object) {
      transport?.tell(guestId, event, payload).catch(() => {});
    },
    /** `goodbye`: the last status that guests get. */
    async close(goodbye: object) {
      clearTimeout(retry);
      retry = undefined;
      attempts = 0;
      const old = transport;
      transport = null;
      for (const ids of Object.values(attached)) ids.clear();
      const said = old?.send('status', goodbye).catch(() => {});
      // Waits for the goodbye at most GOODBYE_MS; with no transport the race ends at once.
      await Promise.race([said, new Promise((resolve) => setTimeout(resolve, GOODBYE_MS))]);
      await hangUp(old);
    },
  };
}

async function hangUp(transport: RelayTransport | null) {
  await transport?.close().catch(() => {});
}

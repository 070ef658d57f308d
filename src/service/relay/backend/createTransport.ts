// The room's connection to its guests: one private channel for each thing that is said in it.
import type { RealtimeChannel, RealtimeClient } from '@supabase/supabase-js';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';
import type { GuestChannel, PresentGuest, RelayListener, RelayTransport } from '../room/contracts.ts';

export interface TransportOptions {
  /** Without a slash at its end. */
  baseUrl: string;
  publishableKey: string;
  log: Pick<Log, 'info'>;
}

interface Connection {
  client: RealtimeClient;
  roomId: string;
  on: RelayListener;
  /** By name; also those that are still being joined. */
  channels: Map<string, Promise<RealtimeChannel>>;
  /** A channel can be joined again once it has been left. */
  leaving: Map<string, Promise<unknown>>;
  /** Messages that the backend hasn't answered yet, by the name of their channel. */
  unanswered: Set<{ name: string; fail(error: Error): void }>;
  isClosed(): boolean;
}

const EVENTS_PER_SECOND = 64;
const MAX_GUEST_ID = 64;
/** As long as an invitation's. */
const MAX_NAME = 80;

export function createTransport({ baseUrl, publishableKey, log }: TransportOptions): RelayTransport {
  let connection: Connection | null = null;
  let isClosed = false;

  /** What a closed connection didn't deliver is nobody's concern: the next one begins with everything. */
  async function tellThrough(own: Connection, name: string, event: string, payload: object) {
    try {
      await say(own, name, event, payload);
    } catch (error) {
      if (connection === own) throw error;
    }
  }

  const commandsOf = (guestId: string, channel: GuestChannel) => `${channel}:${guestId}`;

  return {
    async connect(roomId, token, on) {
      const { RealtimeClient } = await import('@supabase/supabase-js');
      const client = new RealtimeClient(`${baseUrl.replace(/^http/, 'ws')}/realtime/v1`, {
        params: { apikey: publishableKey, eventsPerSecond: EVENTS_PER_SECOND },
        vsn: '1.0.0',
      });
      const own: Connection = {
        client,
        roomId,
        on,
        isClosed: () => isClosed,
        channels: new Map(),
        leaving: new Map(),
        unanswered: new Set(),
      };
      connection = own;
      await client.setAuth(token);
      await join(own, 'state');
      await join(own, 'presence', (channel) =>
        channel.on('presence', { event: 'sync' }, () => on.presence(presentGuests(channel.presenceState()))),
      );
      await join(own, 'control', (channel) =>
        channel.on('broadcast', { event: 'control' }, ({ payload }) => on.control(payload)),
      );
      await join(own, 'status');
      log.info(`[relay] transport connected (${roomId})`);
    },
    async setToken(token) {
      await connection?.client.setAuth(token);
    },
    async send(name, payload) {
      if (connection) await tellThrough(connection, name, name, payload);
    },
    async attach(guestId, channel) {
      if (!connection) throw new Error('not connected');
      const { on } = connection;
      await join(connection, commandsOf(guestId, channel), (joined) =>
        joined.on('broadcast', { event: 'cmd' }, ({ payload }) => on.command(guestId, payload, channel)),
      );
    },
    async detach(guestId, channel) {
      const name = commandsOf(guestId, channel);
      const joined = connection?.channels.get(name);
      if (!connection || !joined) return;
      connection.channels.delete(name);
      await leave(connection, name, joined);
    },
    async tell(guestId, event, payload) {
      if (connection) await tellThrough(connection, `ack:${guestId}`, event, payload);
    },
    async close() {
      const left = connection;
      connection = null;
      isClosed = true;
      if (!left) return;
      for (const message of left.unanswered) message.fail(new Error('the room has left'));
      const channels = left.client.getChannels();
      // Ends those that are still being joined, and says goodbye on the others without waiting for an answer.
      for (const channel of channels) void channel.unsubscribe();
      await left.client.disconnect();
      for (const channel of channels) channel.teardown();
    },
  };
}

type Listen = (channel: RealtimeChannel) => unknown;

/** The channel of that name, joined once. */
function join(own: Connection, name: string, listen: Listen = () => {}): Promise<RealtimeChannel> {
  const { channels, leaving } = own;
  const known = channels.get(name);
  if (known) return known;
  const joined = Promise.resolve(leaving.get(name)).then(() => subscribe(own, name, listen));
  channels.set(name, joined);
  joined.catch(() => {
    if (channels.get(name) === joined) channels.delete(name);
  });
  return joined;
}

function subscribe(own: Connection, name: string, listen: Listen): Promise<RealtimeChannel> {
  // The client would connect again.
  if (own.isClosed()) throw new Error('the room has left');
  const channel = own.client.channel(`room:${own.roomId}:${name}`, {
    // The backend answers each broadcast, so a refused one doesn't pass for sent.
    config: { private: true, broadcast: { ack: true, self: false } },
  });
  listen(channel);
  return new Promise((resolve, reject) => {
    let isJoined = false;
    channel.subscribe((status, error) => {
      if (status === 'SUBSCRIBED') {
        isJoined = true;
        return resolve(channel);
      }
      const failure = error ?? new Error(`channel ${status}`);
      reject(failure);
      if (status === 'CLOSED') return;
      // The connection is lost, and with it what was being said.
      for (const message of own.unanswered) if (message.name === name) message.fail(failure);
      if (!isJoined) void leave(own, name, Promise.resolve(channel));
    });
  });
}

async function leave({ client, leaving }: Connection, name: string, joined: Promise<RealtimeChannel>) {
  const left = joined.then(
    (channel) => client.removeChannel(channel),
    // It was never joined.
    () => {},
  );
  leaving.set(name, left);
  await left;
  if (leaving.get(name) === left) leaving.delete(name);
}

async function say(own: Connection, name: string, event: string, payload: object): Promise<void> {
  const channel = await join(own, name);
  // Without a connection the client would send each message as a request of its own.
  if (channel.state !== 'joined' || !own.client.isConnected()) throw new Error('connection lost');
  const lost = Promise.withResolvers<never>();
  const message = { name, fail: lost.reject };
  own.unanswered.add(message);
  const sending = channel.send({ type: 'broadcast', event, payload });
  const answer = await Promise.race([sending, lost.promise]).finally(() => own.unanswered.delete(message));
  if (answer !== 'ok') throw new Error(`${event} was not delivered: ${answer}`);
}

/** Guests write their entries themselves: what isn't one is left out. */
function presentGuests(state: Readonly<Record<string, readonly unknown[]>>): PresentGuest[] {
  return Object.values(state)
    .flat()
    .flatMap((entry) => {
      if (!isRecord(entry)) return [];
      const { guestId, label, role } = entry;
      if (typeof guestId !== 'string' || !guestId || guestId.length > MAX_GUEST_ID) return [];
      if (role !== 'viewer' && role !== 'controller') return [];
      return [{ guestId, label: typeof label === 'string' ? label.slice(0, MAX_NAME) : '', role }];
    });
}

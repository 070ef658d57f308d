// The hosted backend with what a room for guests needs beside functions and accounts: channels and storage.
import { randomUUID } from 'node:crypto';
import { type WebSocket, WebSocketServer } from 'ws';
import type { Fields } from '#common/lib/isRecord.ts';
import {
  type FunctionAnswers,
  type HostedStandIn,
  type StandInRequest,
  startHostedStandIn,
} from './hostedStandIn.ts';

/** As clients with `realtime: { vsn: '1.0.0' }` speak. */
interface Message {
  topic: string;
  event: string;
  payload: Fields;
  ref?: string | null;
  join_ref?: string | null;
}

/**
 * One socket's place on one topic; a client that joined five channels has five of these.
 */
interface Member {
  socket: WebSocket;
  /**
   * Sent along with whatever this member is told on the topic.
   */
  joinRef: string | null;
  /** Hears its own broadcasts. */
  self: boolean;
  /** Wants an answer to each of them. */
  ack: boolean;
  presenceKey: string;
  /** Undefined until it tells the others of itself. */
  presence?: Fields;
}

export interface RelayStandIn extends HostedStandIn {
  /** What is stored, by "<bucket>/<name>". */
  readonly objects: ReadonlyMap<string, unknown>;
  /** Everything said on the channels, the newest last. */
  readonly said: readonly { topic: string; event: string; payload: unknown }[];
  /** How many are connected. */
  connections(): number;
  /** Breaks all connections, as a lost network does. */
  dropSockets(): void;
}

const STORAGE = '/storage/v1/object/';
const BUCKET = 'viewer-board';
const HOUR_MS = 3_600_000;

/** `answers` go before those of the room's own functions. */
export async function startRelayStandIn(answers: FunctionAnswers = {}): Promise<RelayStandIn> {
  // The closures below share these three: stored objects, the record of broadcasts, and the
  // members of each topic in order of joining. A topic stays in the map when its last member has
  // gone.
  const objects = new Map<string, unknown>();
  const said: { topic: string; event: string; payload: unknown }[] = [];
  const channels = new Map<string, Member[]>();
  // `answers` is spread second, so a test's function replaces the room's own of the same name.
  // Storage requests are told by their path.
  const hosted = await startHostedStandIn({ ...roomFunctions(), ...answers }, (request) =>
    request.path.startsWith(STORAGE) ? store(objects, request) : undefined,
  );

  const sockets = new WebSocketServer({ server: hosted.server, path: '/realtime/v1/websocket' });
  sockets.on('connection', (socket, request) => {
    // `hear` reads messages as objects with named fields. Version 2.0.0 of the protocol sends
    // arrays instead, so such a client is turned away at once and not misread.
    if (!request.url?.includes('vsn=1.0.0')) return socket.close(1002, 'only vsn 1.0.0');
    socket.on('message', (data) => hear(socket, JSON.parse(String(data))));
    socket.on('close', () => {
      // Goes through every topic, as a socket does not know its own; `leave` does nothing where it
      // is no member.
      for (const topic of channels.keys()) leave(socket, topic);
    });
  });

  function hear(socket: WebSocket, { topic, event, payload, ref = null, join_ref = null }: Message) {
    const reply = (response: Fields = {}) =>
      send(socket, { topic, event: 'phx_reply', payload: { status: 'ok', response }, ref, join_ref });
    // The client's heartbeats come on this topic, which nobody joins. Left unanswered, they would
    // make the client give up the connection.
    if (topic === 'phoenix') return reply();
    if (event === 'phx_join') {
      // The reply precedes the list of those present, so the client knows it has joined before it
      // hears of the others.
      reply({ postgres_changes: [] });
      return join(socket, topic, payload, join_ref);
    }
    if (event === 'phx_leave') {
      leave(socket, topic);
      return reply();
    }
    // Whoever has not joined the topic is ignored: no answer, and no entry in `said`.
    const member = channels.get(topic)?.find((one) => one.socket === socket);
    if (!member) return;
    if (event === 'broadcast') {
      // A broadcast carries the application's event inside its payload, as { event: 'cmd',
      // payload: {…} }. `said` keeps this inner pair, while the members get the wrapped message.
      said.push({ topic, event: String(payload.event), payload: payload.payload });
      tell(topic, event, payload, (one) => one !== member || member.self);
      if (member.ack) reply();
    }
    if (event === 'presence') {
      const isHere = payload.event === 'track';
      // Must be read before the next line overwrites it. A second `track` then reports the old
      // entry as leaving and the new one as joining; anything but `track` leaves `joins` empty.
      const before = presences(member);
      member.presence = isHere ? { phx_ref: randomUUID(), ...(payload.payload as Fields) } : undefined;
      tell(topic, 'presence_diff', { joins: presences(member), leaves: before });
      reply();
    }
  }

  function join(socket: WebSocket, topic: string, { config }: Fields, joinRef: string | null) {
    const { broadcast, presence } = (config ?? {}) as Record<string, Fields | undefined>;
    const members = channels.get(topic) ?? [];
    channels.set(topic, members);
    // A presence key that is missing or empty is replaced by a random one, so that guests without
    // a key are not taken for the same.
    members.push({
      socket,
      joinRef,
      self: broadcast?.self === true,
      ack: broadcast?.ack === true,
      presenceKey: String(presence?.key || randomUUID()),
    });
    // Members with the same key are gathered under it, one meta each. The newcomer is already
    // among the members but adds nothing, having announced no presence yet.
    const state: Record<string, { metas: unknown[] }> = {};
    for (const member of members) {
      for (const [key, { metas }] of Object.entries(presences(member))) {
        state[key] = { metas: [...(state[key]?.metas ?? []), ...metas] };
      }
    }
    send(socket, { topic, event: 'presence_state', payload: state, join_ref: joinRef });
  }

  function leave(socket: WebSocket, topic: string) {
    const members = channels.get(topic) ?? [];
    const member = members.find((one) => one.socket === socket);
    if (!member) return;
    // Taken out before the others are told, so the one leaving gets no message about itself.
    members.splice(members.indexOf(member), 1);
    if (member.presence) tell(topic, 'presence_diff', { joins: {}, leaves: presences(member) });
  }

  function tell(
    topic: string,
    event: string,
    payload: Fields,
    isMeant: (member: Member) => boolean = () => true,
  ) {
    for (const member of channels.get(topic) ?? []) {
      if (isMeant(member)) send(member.socket, { topic, event, payload, join_ref: member.joinRef });
    }
  }

  return {
    ...hosted,
    objects,
    said,
    connections: () => sockets.clients.size,
    dropSockets() {
      for (const socket of sockets.clients) socket.terminate();
    },
    async stop() {
      // Closing a `WebSocketServer` of `ws` leaves its open connections alone, and a Node HTTP
      // server is not fully closed while any remain, so they are broken first.
      for (const socket of sockets.clients) socket.terminate();
      sockets.close();
      await hosted.stop();
    },
  };
}

/**
 * `ref` is null unless the message brings its own, as replies do.
 */
function send(socket: WebSocket, message: Message) {
  socket.send(JSON.stringify({ ref: null, ...message }));
}

/**
 * Gives an empty object for a member that has announced nothing, so callers can use it as `joins`
 * or `leaves` without asking.
 */
function presences({ presence, presenceKey }: Member): Record<string, { metas: unknown[] }> {
  return presence ? { [presenceKey]: { metas: [presence] } } : {};
}

function store(objects: Map<string, unknown>, { method, path, body }: StandInRequest) {
  const name = path.slice(STORAGE.length);
  if (name.startsWith('list/')) {
    // For the bucket "b", the prefix "room/7/" and the search "a", keys starting with "b/room/7/a"
    // are found, and "b/room/7/a.json" is listed as "a.json". The prefix must end with a slash,
    // else the names begin with one.
    const folder = `${name.slice('list/'.length)}/${body.prefix}`;
    const found = [...objects.keys()].filter((key) => key.startsWith(`${folder}${body.search ?? ''}`));
    return { body: found.map((key) => ({ name: key.slice(folder.length) })) };
  }
  // Here the path names only the bucket; the objects stand in the body. Unknown ones are passed
  // over.
  if (method === 'DELETE') {
    for (const key of body.prefixes as string[]) objects.delete(`${name}/${key}`);
    return { body: [] };
  }
  if (method === 'GET') {
    // The public address and the plain one lead to the same object.
    const found = objects.get(name.replace(/^public\//, ''));
    return found === undefined ? { status: 404 } : { body: found };
  }
  // Any other method stores the body and replaces what was there, without a conflict.
  objects.set(name, body);
  return { body: { Key: name } };
}

/** One room that everybody may open. */
function roomFunctions(): FunctionAnswers {
  const roomId = randomUUID();
  const expiresAt = () => new Date(Date.now() + HOUR_MS).toISOString();
  const guests: Fields[] = [];
  let codeVersion = 1;
  const roomCode = () => `ROOM${codeVersion}`;
  const manage: Readonly<Record<string, (fields: Fields) => Fields>> = {
    // The invitation's id serves as the guest's id too, so a test can find the guest in
    // `listGuests` by what it got here.
    inviteCreate({ role, label, steward = false, capabilities = [] }) {
      const invite_id = randomUUID();
      guests.push({ guest_id: invite_id, role, label, steward, capabilities });
      return { invite_id, inviteToken: randomUUID() };
    },
    rotateCode() {
      // Turns "ROOM1" into "ROOM2"; room id and guests stay. An opening after this answers the new
      // code.
      codeVersion += 1;
      return { room_code: roomCode(), code_version: codeVersion };
    },
    listGuests: () => ({ guests }),
  };
  return {
    'relay-open': () => ({
      body: {
        roomId,
        roomCode: roomCode(),
        codeVersion,
        accessToken: randomUUID(),
        refreshToken: randomUUID(),
        expiresAt: expiresAt(),
        rateCeilingHz: 10,
      },
    }),
    'relay-manage': (fields) => ({ body: manage[String(fields.action)]?.(fields) ?? {} }),
    'relay-heartbeat': () => ({ body: {} }),
    'relay-close': () => ({ body: {} }),
    'viewer-publish-grant': () => ({
      body: { bucket: BUCKET, prefix: `room/${roomId}/`, token: randomUUID(), expiresAt: expiresAt() },
    }),
  };
}

// A guest of a relay room, as the public timing page is one: follows the board frame by frame, and sends commands.
import { type RealtimeChannel, RealtimeClient } from '@supabase/supabase-js';

type Fields = Record<string, unknown>;

/**
 * `frames`, `statuses` and `told` are arrays that go on growing. `header`, `director` and `rows`
 * are looked up in the current board at each access, so taking them out by destructuring keeps the
 * state of that moment.
 */
export interface RelayGuest {
  /** All that came, the newest last. */
  readonly frames: readonly Fields[];
  readonly statuses: readonly Fields[];
  /** Answers to his commands, and what else he alone is told. */
  readonly told: readonly Fields[];
  readonly header: Fields;
  readonly director: Fields;
  /** By car index. Empty until a whole board has come, and after a frame went missing. */
  readonly rows: ReadonlyMap<number, Fields>;
  /** Answers the command's id. */
  ask(command: Fields, envelope?: Fields): Promise<string>;
  leave(): Promise<void>;
}

export interface RelayGuestOptions {
  /** Of the backend. */
  url: string;
  roomId: string;
  guestId: string;
  role?: 'viewer' | 'controller';
  /** Sends on the channel for stewards. */
  steward?: boolean;
  label?: string;
}

/**
 * Joins its five channels one after the other and rejects when one is refused. The channel for
 * answers is joined before the one for commands, so no answer can come unheard.
 */
export async function joinRelayRoom(options: RelayGuestOptions): Promise<RelayGuest> {
  const { url, roomId, guestId, role = 'viewer', steward = false, label = guestId } = options;
  // Only the leading `http` is replaced, which turns `https` into `wss` as well.
  const client = new RealtimeClient(`${url.replace(/^http/, 'ws')}/realtime/v1`, {
    params: { apikey: 'guest' },
    vsn: '1.0.0',
  });
  const frames: Fields[] = [];
  const statuses: Fields[] = [];
  const told: Fields[] = [];
  // NaN equals nothing, not even itself, so no change can be applied until a whole board has
  // brought a real number.
  let board = {
    seq: Number.NaN,
    header: {} as Fields,
    director: {} as Fields,
    rows: new Map<number, Fields>(),
  };
  let asked = 0;

  /** `onJoined` comes again after a lost connection. */
  const open = async (
    name: string,
    listen: (channel: RealtimeChannel) => unknown = () => {},
    onJoined: (channel: RealtimeChannel) => unknown = () => {},
  ) => {
    const channel = client.channel(`room:${roomId}:${name}`, { config: { private: true } });
    listen(channel);
    await new Promise<void>((resolve, reject) => {
      channel.subscribe(async (status, error) => {
        // Runs at every change of status, also long after the promise is settled; by then `reject`
        // and `resolve` do nothing, but `onJoined` still does its work, which announces the guest
        // again after a reconnect.
        if (status !== 'SUBSCRIBED') return reject(error ?? status);
        await onJoined(channel);
        resolve();
      });
    });
    return channel;
  };
  const hear = (event: string, take: (payload: Fields) => void) => (channel: RealtimeChannel) =>
    channel.on('broadcast', { event }, ({ payload }) => take(payload));

  await open(
    'state',
    hear('state', (frame) => {
      frames.push(frame);
      // A change counts only if it builds on the last frame seen. At seq 7, a frame with prevSeq 7
      // is applied; one with prevSeq 8 shows that a frame is missing, so the rows are emptied and
      // further changes refused until the next whole board. Header and director keep their last
      // values.
      if (frame.kind === 'key') board = wholeBoard(frame);
      else if (frame.prevSeq === board.seq) board = changedBoard(board, frame);
      else board = { ...board, seq: Number.NaN, rows: new Map() };
    }),
  );
  await open(
    'status',
    hear('status', (status) => void statuses.push(status)),
  );
  await open(`ack:${guestId}`, (channel) => {
    for (const event of ['ack', 'guest-event']) hear(event, (payload) => void told.push(payload))(channel);
  });
  const commands = await open(`${steward ? 'scmd' : 'cmd'}:${guestId}`);
  await open(
    'presence',
    (channel) => channel.on('presence', { event: 'sync' }, () => {}),
    (channel) => channel.track({ guestId, label, role }),
  );

  return {
    frames,
    statuses,
    told,
    get header() {
      return board.header;
    },
    get director() {
      return board.director;
    },
    get rows() {
      return board.rows;
    },
    // Does not wait for the answer, which turns up in `told` under this id: "<guestId>-1", then
    // "-2" and so on. `envelope` is spread last and can replace even `cmdId`, but the id returned
    // stays the counted one.
    async ask(command, envelope = {}) {
      asked += 1;
      const cmdId = `${guestId}-${asked}`;
      const payload = { cmdId, protocolVersion: 21, command, ...envelope };
      await commands.send({ type: 'broadcast', event: 'cmd', payload });
      return cmdId;
    },
    async leave() {
      await client.disconnect();
    },
  };
}

interface Board {
  seq: number;
  header: Fields;
  director: Fields;
  rows: Map<number, Fields>;
}

/**
 * A whole board sends its rows as bare values, and the manifest names the columns: with ["carIdx",
 * "place"] the row [3, 1] becomes { carIdx: 3, place: 1 }.
 */
function wholeBoard(frame: Fields): Board {
  const manifest = frame.manifest as string[];
  const rows = (frame.rows as unknown[][]).map((values) =>
    Object.fromEntries(manifest.map((field, index) => [field, values[index]])),
  );
  return {
    seq: Number(frame.seq),
    header: frame.header as Fields,
    director: frame.director as Fields,
    rows: new Map(rows.map((row) => [Number(row.carIdx), row])),
  };
}

/**
 * Works on a copy, so a map that a test took earlier stays as it was. Removals go first: a car
 * that is both removed and sent begins anew with only the fields sent. For the others a row holds
 * just what changed and is laid over the known one.
 */
function changedBoard(board: Board, frame: Fields): Board {
  const rows = new Map(board.rows);
  for (const carIdx of (frame.removed ?? []) as number[]) rows.delete(carIdx);
  for (const row of (frame.rows ?? []) as Fields[]) {
    const carIdx = Number(row.carIdx);
    rows.set(carIdx, { ...rows.get(carIdx), ...row });
  }
  return {
    seq: Number(frame.seq),
    header: { ...board.header, ...(frame.header as Fields) },
    director: { ...board.director, ...(frame.director as Fields) },
    rows,
  };
}

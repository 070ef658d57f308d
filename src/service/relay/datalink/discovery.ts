// How receivers find senders: each sender tells the local network of itself, again and again.
import { createSocket, type Socket } from 'node:dgram';
import { networkInterfaces } from 'node:os';
import type { Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import type { LinkRole, LinkSenderEntry } from '#common/domain/bridge/dataLink.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Log } from '../../lib/log.ts';
import { BEACON_MS, DISCOVERY_GROUP, DISCOVERY_PORT, SENDER_EXPIRY_MS, SWEEP_MS } from './constants.ts';
import { isLinkRole, isSenderId } from './linkIdentity.ts';
import { proveSender } from './senderProof.ts';

/**
 * All of this is spread into the packet, so a field added here is readable by the whole local
 * network.
 */
export interface BeaconInfo {
  name: string;
  host: string;
  port: number;
  appVersion: string;
  senderId?: string | undefined;
  role: LinkRole;
}

export interface LinkBeacon {
  /** `hostNow`: routers give out new addresses in the middle of a show. With `key` receivers can follow to them. */
  start(info: BeaconInfo, hostNow?: () => string | null, key?: Buffer): void;
  update(patch: Partial<BeaconInfo>): void;
  stop(): void;
}

export interface LinkBrowser {
  start(): void;
  list(): LinkSenderEntry[];
  /** A sender was heard for the first time, or some fell silent. */
  onChange: Subscribe<LinkSenderEntry[]>;
  stop(): void;
}

export function createLinkBeacon(log: Pick<Log, 'warn'>): LinkBeacon {
  let info: BeaconInfo | null = null;
  let socket: Socket | null = null;
  let timer: NodeJS.Timeout | undefined;
  let findHost: () => string | null = () => null;
  let proofKey: Buffer | undefined;

  function send() {
    const host = findHost();
    // The new address goes into `info` before the proof is made, and the socket is moved to that
    // network before the packet leaves. When `findHost` answers null, the last known address
    // stays.
    if (info && host && host !== info.host) {
      info = { ...info, host };
      sendThrough(host);
    }
    // Made anew for each packet, from the address and port that it carries. Without a key it is
    // undefined, and `JSON.stringify` leaves the field out.
    const proof = info && proofKey && proveSender(proofKey, info);
    const packet = JSON.stringify({ qor: 'datalink', ...info, proof });
    socket?.send(packet, DISCOVERY_PORT, DISCOVERY_GROUP, (error) => {
      if (error) log.warn(`[datalink:beacon] send failed: ${error.message}`);
    });
  }
  /** Else Windows may choose a network that only programs on this machine share. */
  function sendThrough(host: string) {
    try {
      socket?.setMulticastInterface(host);
    } catch {
      // The network's own values do as well.
    }
  }
  // Clearing `info` also makes a later `update` do nothing until the next `start`. May be called
  // when nothing runs.
  function stop() {
    clearInterval(timer);
    socket?.close();
    socket = null;
    info = null;
  }

  return {
    stop,
    start(next, hostNow = () => next.host, key) {
      // A second start replaces the first, so there is never more than one timer and socket.
      stop();
      info = next;
      findHost = hostNow;
      proofKey = key;
      const opened = createSocket({ type: 'udp4', reuseAddr: true });
      socket = opened;
      opened.on('error', (error) => log.warn(`[datalink:beacon] socket error: ${error.message}`));
      // Port 0 lets the system choose a free one, as receivers need only the port inside the
      // packet. The options below need a bound socket, so they wait for this callback.
      opened.bind(0, () => {
        // A stop or another start may have come while it was binding; this socket is closed then,
        // and using it would throw.
        if (socket !== opened) return;
        try {
          opened.setBroadcast(true);
          // One hop: routers don't pass the packets on to other networks.
          opened.setMulticastTTL(1);
        } catch {
          // The network's own values do as well.
        }
        sendThrough(next.host);
        // The first packet goes out now, so that receivers needn't wait a whole interval.
        send();
        timer = setInterval(send, BEACON_MS);
        timer.unref();
      });
    },
    update(patch) {
      // Goes out with the next packet, not at once.
      if (info) info = { ...info, ...patch };
    },
  };
}

export function createLinkBrowser(
  log: Pick<Log, 'warn'>,
  options: { port?: number; now?: () => number } = {},
): LinkBrowser {
  const { port = DISCOVERY_PORT, now = Date.now } = options;
  // Keyed by address and port, so a sender that gets a new address is listed twice until the old
  // entry expires.
  const senders = new Map<string, LinkSenderEntry>();
  const changes = listeners<LinkSenderEntry[]>();
  let socket: Socket | null = null;
  let timer: NodeJS.Timeout | undefined;
  let joined: readonly string[] = [];

  const list = () => [...senders.values()].sort((a, b) => a.name.localeCompare(b.name));

  /** Again and again: a network may come up later, or give this machine another address. */
  function join(opened: Socket) {
    const addresses = ownAddresses();
    for (const address of addresses) {
      // An address whose join failed is remembered like the others, so the warning doesn't come at
      // every sweep. One that disappears falls out of `joined` and is joined again when it
      // returns.
      if (joined.includes(address)) continue;
      try {
        opened.addMembership(DISCOVERY_GROUP, address);
      } catch (error) {
        log.warn(`[datalink:browser] addMembership failed: ${(error as Error).message}`);
      }
    }
    joined = addresses;
  }
  function sweep() {
    const before = senders.size;
    // Deleting from a Map while going through it is allowed. An entry exactly as old as the limit
    // still stays.
    for (const [key, { lastSeen }] of senders) if (now() - lastSeen > SENDER_EXPIRY_MS) senders.delete(key);
    if (senders.size < before) changes.emit(list());
  }
  // Empties the list without telling the listeners.
  function stop() {
    clearInterval(timer);
    socket?.close();
    socket = null;
    senders.clear();
  }

  return {
    list,
    stop,
    onChange: changes.subscribe,
    start() {
      stop();
      const opened = createSocket({ type: 'udp4', reuseAddr: true });
      socket = opened;
      opened.on('error', (error) => log.warn(`[datalink:browser] socket error: ${error.message}`));
      opened.on('message', (data, { address }) => {
        const entry = readBeacon(data, address, now());
        if (!entry || socket !== opened) return;
        const key = `${entry.host}:${entry.port}`;
        // Later packets renew `lastSeen` and the other fields silently; only a new address or port
        // is announced.
        const isNew = !senders.has(key);
        senders.set(key, entry);
        if (isNew) changes.emit(list());
      });
      opened.bind(port, () => {
        if (socket !== opened) return;
        // Memberships belong to a socket, so a new one has to join everything afresh.
        joined = [];
        join(opened);
        timer = setInterval(() => {
          join(opened);
          sweep();
        }, SWEEP_MS);
        timer.unref();
      });
    },
  };
}

/** One for each network: without it the system joins only one of them. */
function ownAddresses(): string[] {
  // An interface without IPv4 gives an empty array, which `flatMap` removes.
  return Object.values(networkInterfaces()).flatMap(
    (all) => all?.find(({ family }) => family === 'IPv4')?.address ?? [],
  );
}

/** Null for what is no sender's packet. */
function readBeacon(data: Buffer, address: string, lastSeen: number): LinkSenderEntry | null {
  let packet: unknown;
  try {
    packet = JSON.parse(data.toString());
  } catch {
    return null;
  }
  if (!isRecord(packet) || packet.qor !== 'datalink' || typeof packet.port !== 'number') return null;
  // Anything else than text becomes empty, and long text is cut, since any program on the network
  // can send here.
  const text = (value: unknown) => (typeof value === 'string' ? value.slice(0, 200) : '');
  // A sender that names no host is listed under the address its packet came from, and a nameless
  // one under its host.
  const host = text(packet.host) || address;
  return {
    name: text(packet.name) || host,
    host,
    port: packet.port,
    appVersion: text(packet.appVersion),
    ...(isSenderId(packet.senderId) && { senderId: packet.senderId }),
    ...(isLinkRole(packet.role) && { role: packet.role }),
    ...(typeof packet.proof === 'string' && { proof: packet.proof }),
    lastSeen,
  };
}

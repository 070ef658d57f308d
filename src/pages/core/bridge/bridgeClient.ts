// The page's end of the window bridge: one socket to the service that carries all calls and events.

export interface BridgeClient {
  call(channel: string, args: readonly unknown[]): Promise<unknown>;
  on(channel: string, listener: (value: never) => void): () => void;
}

interface Call {
  id: number;
  op: string;
  args: readonly unknown[];
}
interface Waiting {
  call: Call;
  isSent: boolean;
  resolve(value: unknown): void;
  reject(error: Error): void;
}

const RETRY_MS = 1000;
/** The service refuses with 4000 and above: this token is no longer good. */
const FIRST_REFUSAL_CODE = 4000;

/** Calls wait until the socket is open. One that was under way when it broke is rejected, never sent twice. */
export function bridgeClient(url: string, token: string): BridgeClient {
  const waiting = new Map<number, Waiting>();
  const listeners = new Map<string, Set<(value: never) => void>>();
  let socket: WebSocket | null = null;
  let refused: Error | null = null;
  let lastId = 0;

  function connect() {
    // As the name of a protocol: the service reads nothing of a page before it knows its token.
    const next = new WebSocket(url, token);
    next.onopen = () => {
      socket = next;
      for (const [event, all] of listeners) if (all.size > 0) tell(event, true);
      for (const entry of waiting.values()) send(next, entry);
    };
    next.onmessage = ({ data }) => receive(JSON.parse(data));
    next.onclose = ({ code, reason }) => {
      socket = null;
      if (code >= FIRST_REFUSAL_CODE) refused = new Error(`the service refused this window: ${reason}`);
      else setTimeout(connect, RETRY_MS);
      for (const [id, entry] of waiting) {
        if (!entry.isSent && !refused) continue;
        waiting.delete(id);
        entry.reject(refused ?? new Error('the connection to the service was lost'));
      }
    };
  }

  function send(open: WebSocket, entry: Waiting) {
    open.send(JSON.stringify(entry.call));
    entry.isSent = true;
  }

  /** The service asks only pages that would hear it. */
  function tell(event: string, on: boolean) {
    socket?.send(JSON.stringify({ event, on }));
  }

  function receive(frame: { id?: number; value?: unknown; error?: string; event?: string }) {
    if (frame.event !== undefined) {
      for (const listener of listeners.get(frame.event) ?? []) listener(frame.value as never);
      return;
    }
    const entry = waiting.get(frame.id ?? 0);
    waiting.delete(frame.id ?? 0);
    if (frame.error === undefined) entry?.resolve(frame.value);
    else entry?.reject(new Error(frame.error));
  }

  connect();
  return {
    call(op, args) {
      if (refused) return Promise.reject(refused);
      return new Promise((resolve, reject) => {
        const id = ++lastId;
        const entry: Waiting = { call: { id, op, args }, isSent: false, resolve, reject };
        waiting.set(id, entry);
        if (socket) send(socket, entry);
      });
    },
    on(channel, listener) {
      const all = listeners.get(channel) ?? new Set();
      listeners.set(channel, all.add(listener));
      if (all.size === 1) tell(channel, true);
      return () => {
        if (all.delete(listener) && all.size === 0) tell(channel, false);
      };
    },
  };
}

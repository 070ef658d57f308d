// A value that one window keeps and all windows of this browser show.
import { useSyncExternalStore } from 'react';
import { listeners } from '#common/lib/listeners.ts';

export interface WindowShare<T, Request> {
  /** The first value until the keeping window has answered. */
  read(): T;
  subscribe(onChange: () => void): () => void;
  /** Lost when no window keeps the value. */
  ask(request: Request): void;
  /** For the one window that keeps it; also hears what its own panels ask. */
  keep(onRequest: (request: Request) => void): ShareKeeper<T>;
}

export interface ShareKeeper<T> {
  publish(value: T): void;
  close(): void;
}

/**
 * A window that joins sends hello and gets a value back; gone puts the others back to their first
 * value; a request is for the keeper.
 */
type Message<T, Request> = { value: T } | { request: Request } | { hello: true } | { gone: true };

export function windowShare<T, Request>(name: string, first: T): WindowShare<T, Request> {
  let value = first;
  let joined: BroadcastChannel | null = null;
  let keepsItself = false;
  const changes = listeners<void>();

  function show(next: T) {
    value = next;
    changes.emit();
  }
  function join(): BroadcastChannel {
    if (joined) return joined;
    joined = new BroadcastChannel(name);
    joined.onmessage = ({ data }: MessageEvent<Message<T, Request>>) => {
      // The keeper's own messages reach this channel too, because it is another object than the
      // one they were posted on. After publish(1) and publish(2), the late 1 would otherwise
      // replace the 2.
      if (keepsItself) return;
      if ('gone' in data) show(first);
      else if ('value' in data) show(data.value);
    };
    // Sent once the handler is in place, so that the keeper's answer is heard.
    joined.postMessage({ hello: true });
    return joined;
  }

  return {
    read() {
      join();
      return value;
    },
    subscribe(onChange) {
      join();
      return changes.subscribe(onChange);
    },
    ask: (request) => join().postMessage({ request }),
    keep(onRequest) {
      // A channel doesn't hear what it posts itself. With a second one, ask() in the keeping
      // window reaches onRequest as well.
      const channel = new BroadcastChannel(name);
      keepsItself = true;
      channel.onmessage = ({ data }: MessageEvent<Message<T, Request>>) => {
        if ('hello' in data) channel.postMessage({ value });
        else if ('request' in data) onRequest(data.request);
      };
      const leave = () => channel.postMessage({ gone: true });
      // A page that is closed may never call close(), so the others are told here.
      addEventListener('pagehide', leave);
      return {
        publish(next) {
          show(next);
          channel.postMessage({ value: next });
        },
        close() {
          // Must come before channel.close(), since posting on a closed channel throws. The
          // message arrives after keepsItself is false again, so this window, if it has joined,
          // also returns to the first value.
          leave();
          removeEventListener('pagehide', leave);
          keepsItself = false;
          channel.close();
        },
      };
    },
  };
}

export function useWindowShare<T>({ subscribe, read }: Pick<WindowShare<T, never>, 'subscribe' | 'read'>): T {
  return useSyncExternalStore(subscribe, read);
}

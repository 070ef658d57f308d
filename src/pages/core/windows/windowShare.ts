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

/** Nobody keeps it in this browser when there is no answer for so long. */
const ANSWER_MS = 2000;

type Message<T, Request> = { value: T } | { request: Request } | { hello: true } | { gone: true };

/**
 * `alone` gives the value where no window keeps it, such as on another machine; it returns the end of that. Only this
 * window shows it, until a keeper comes.
 */
export function windowShare<T, Request>(
  name: string,
  first: T,
  alone?: (show: (value: T) => void) => () => void,
): WindowShare<T, Request> {
  let value = first;
  let endAlone: (() => void) | null = null;
  let joined: BroadcastChannel | null = null;
  let keepsItself = false;
  const changes = listeners<void>();

  function show(next: T) {
    value = next;
    changes.emit();
  }
  let silence: ReturnType<typeof setTimeout> | undefined;
  function awaitKeeper() {
    clearTimeout(silence);
    silence = setTimeout(() => {
      if (!keepsItself) endAlone ??= alone?.(show) ?? null;
    }, ANSWER_MS);
  }
  function join(): BroadcastChannel {
    if (joined) return joined;
    joined = new BroadcastChannel(name);
    joined.onmessage = ({ data }: MessageEvent<Message<T, Request>>) => {
      if (keepsItself) return;
      if ('gone' in data) {
        show(first);
        awaitKeeper();
      } else if ('value' in data) {
        clearTimeout(silence);
        endAlone?.();
        endAlone = null;
        show(data.value);
      }
    };
    joined.postMessage({ hello: true });
    awaitKeeper();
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
      const channel = new BroadcastChannel(name);
      keepsItself = true;
      endAlone?.();
      endAlone = null;
      channel.onmessage = ({ data }: MessageEvent<Message<T, Request>>) => {
        if ('hello' in data) channel.postMessage({ value });
        else if ('request' in data) onRequest(data.request);
      };
      const leave = () => channel.postMessage({ gone: true });
      addEventListener('pagehide', leave);
      return {
        publish(next) {
          show(next);
          channel.postMessage({ value: next });
        },
        close() {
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

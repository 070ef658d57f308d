import { listeners } from '#common/lib/listeners.ts';

export interface WindowNews<T> {
  /** To the other windows only. */
  readonly tell: (news: T) => void;
  /** Returns the end of it. */
  readonly hear: (listener: (news: T) => void) => () => void;
}

/** What windows of this browser tell each other. */
export function windowNews<T>(name: string): WindowNews<T> {
  const heard = listeners<T>();
  let joined: BroadcastChannel | null = null;
  function join(): BroadcastChannel {
    if (joined) return joined;
    joined = new BroadcastChannel(name);
    joined.onmessage = ({ data }: MessageEvent<T>) => heard.emit(data);
    return joined;
  }
  return {
    tell: (news) => join().postMessage(news),
    hear(listener) {
      join();
      return heard.subscribe(listener);
    },
  };
}

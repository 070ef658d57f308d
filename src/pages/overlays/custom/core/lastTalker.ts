import { listeners } from '#common/lib/listeners.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';

/** Graphics stay for 600 ms after the last word and then take their time to leave, with the name still on them. */
const KEPT_MS = 1000;

const changes = listeners<void>();
let users = 0;
let talking: number | null = null;
let last: number | null = null;
let forget: ReturnType<typeof setTimeout> | undefined;

/** Follows who talks, as often as it is asked. */
function hear(carIdx: number | null): void {
  if (carIdx === talking) return;
  clearTimeout(forget);
  last = carIdx === null ? talking : null;
  talking = carIdx;
  if (last === null) return;
  forget = setTimeout(() => {
    last = null;
    changes.emit();
  }, KEPT_MS);
}

/** The car that was on the radio until a moment ago; null while somebody talks, and afterwards. */
export const lastTalker = {
  get(): number | null {
    hear(getOverlayHubClient().lastPayload('liveData')?.radioTransmitCarIdx ?? null);
    return last;
  },
  subscribe(onChange: () => void): () => void {
    const stop = changes.subscribe(onChange);
    users++;
    return () => {
      stop();
      if (--users > 0) return;
      clearTimeout(forget);
      talking = null;
      last = null;
    };
  },
};

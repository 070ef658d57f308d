import { listeners } from '#common/lib/listeners.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';

/** Graphics stay for 600 ms after the last word and then take their time to leave, with the name still on them. */
const KEPT_MS = 1000;

const changes = listeners<void>();
let users = 0;
let leave: (() => void) | undefined;
let talking: number | null = null;
let last: number | null = null;
let forget: ReturnType<typeof setTimeout> | undefined;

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
  get: () => last,
  subscribe(onChange: () => void): () => void {
    if (users++ === 0) {
      leave = getOverlayHubClient().on('liveData', ({ radioTransmitCarIdx }) => hear(radioTransmitCarIdx));
    }
    const stop = changes.subscribe(onChange);
    return () => {
      stop();
      if (--users > 0) return;
      leave?.();
      clearTimeout(forget);
      talking = null;
      last = null;
    };
  },
};

// The commands of a sequence run one after the other, once its change of the picture has come.
import type { SequenceCommands } from '../../../core/scene/sequenceActions.ts';

/** Between two commands: the simulator drops what comes together. */
const GAP_MS = 150;
/** So long the commands wait for the sequence to be in the configuration. */
const GRACE_MS = 1500;

export interface SequenceQueue {
  add: (commands: SequenceCommands) => void;
  /** The configuration has changed. */
  pump: () => void;
  stop: () => void;
}

/** `firedNonce` tells which fire the configuration holds. */
export function createSequenceQueue(
  run: (commandId: string) => void,
  firedNonce: () => number,
): SequenceQueue {
  let queue: { id: string; nonce: number; deadline: number }[] = [];
  let nextAt = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function pump() {
    clearTimeout(timer);
    const [head] = queue;
    if (!head) return;
    const now = Date.now();
    if (now >= nextAt && (firedNonce() >= head.nonce || now >= head.deadline)) {
      queue = queue.slice(1);
      nextAt = now + GAP_MS;
      run(head.id);
    }
    // Running it may have pumped again.
    clearTimeout(timer);
    if (queue.length > 0) timer = setTimeout(pump, Math.max(GAP_MS, nextAt - Date.now()));
  }

  return {
    add({ ids, nonce }) {
      const deadline = Date.now() + GRACE_MS;
      queue = [...queue, ...ids.map((id) => ({ id, nonce, deadline }))];
      pump();
    },
    pump,
    stop() {
      clearTimeout(timer);
      queue = [];
    },
  };
}

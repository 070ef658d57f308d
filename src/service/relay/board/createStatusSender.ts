/*
 * Sends the status over the room's channel when its JSON text differs from the last one sent.
 * Within STATUS_MS of the last, a single timer waits out the rest and then reads again, so the
 * newest status goes out. Whoever ends the room has to call stop, which clears the timers.
 */
import type { RoomView } from '../room/contracts.ts';
import { GREETINGS_MS, STATUS_MS } from './constants.ts';

/** Tells controllers how the show stands: only what is new, and at most once a second. */
export function createStatusSender(room: RoomView, read: () => object, now: () => number) {
  let last = { text: '', atMs: Number.NEGATIVE_INFINITY };
  let waiting: NodeJS.Timeout | undefined;
  let greetings: NodeJS.Timeout[] = [];

  function send() {
    const { transport } = room;
    if (!transport || room.status.state !== 'open') return;
    const status = read();
    const text = JSON.stringify(status);
    if (text === last.text) return;
    const waitMs = last.atMs + STATUS_MS - now();
    if (waitMs > 0) {
      waiting ??= setTimeout(() => {
        waiting = undefined;
        send();
      }, waitMs);
      return;
    }
    last = { text, atMs: now() };
    transport.send('status', status).catch(room.reconnect);
  }

  function repeat() {
    // Only the text is forgotten; the time stays, so a repeat keeps the pause, too.
    last = { ...last, text: '' };
    send();
  }

  return {
    send,
    repeat,
    greet() {
      repeat();
      greetings.push(...GREETINGS_MS.map((ms) => setTimeout(repeat, ms)));
    },
    stop() {
      clearTimeout(waiting);
      waiting = undefined;
      for (const timer of greetings) clearTimeout(timer);
      greetings = [];
      last = { text: '', atMs: Number.NEGATIVE_INFINITY };
    },
  };
}

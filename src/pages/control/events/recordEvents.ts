/*
 * Builds the list of events from live messages and hands each new list to its caller. A session
 * message decides which stored rows belong to what is run, a standings message moves the log on,
 * and both work on the same log. Standings are passed over until a session and a director payload
 * have arrived.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { createEventLog, sessionOf, stepEventLog } from './eventLog.ts';
import { eventNameOf } from './eventName.ts';
import type { SessionEvent } from './sessionEvents.ts';
import { storedRows } from './storedRows.ts';

export interface EventRecording {
  clear(): void;
  end(): void;
}

const stored = storedRows<SessionEvent>('events');

/** Follows the live race, and goes on with what was recorded before. `keeps`: for the windows that come later, too. */
export function recordEvents(
  show: (events: readonly SessionEvent[]) => void,
  { keeps }: { keeps: boolean },
): EventRecording {
  const client = getOverlayHubClient();
  const log = createEventLog();
  let event = '';

  function publish() {
    show(log.events);
    if (keeps) stored.write(event, log.events);
  }
  async function follow(session: SessionPayload) {
    const next = eventNameOf(session);
    if (next === event) return;
    const isFirst = event === '';
    event = next;
    const known = await stored.read({
      event: next,
      ...sessionOf(session),
      sessionTime: session.sessionTime,
    });
    // Stored rows are taken up for the first event that is followed; a later change of event adds
    // none.
    if (!isFirst || known.length === 0) return;
    // The newest come first, and whatever was logged during the read is newer than the stored
    // rows.
    log.events = [...log.events, ...known];
    show(log.events);
  }

  const leaves = [
    // Only read, but nobody sends what nobody wants.
    client.on('director', () => {}),
    client.on('session', (session) => void follow(session)),
    client.on('standings', ({ cars }, { sessionTime }) => {
      const session = client.lastPayload('session');
      const replay = client.lastPayload('director')?.replay;
      if (!session || !replay) return;
      // A change shows in log.events being another array than before. Without one, nothing is
      // shown or written.
      const before = log.events;
      const isReplay = replay.state !== 'live';
      stepEventLog(log, { cars, sessionTime, wallTime: Date.now(), isReplay, session });
      if (log.events !== before) publish();
    }),
  ];
  return {
    clear() {
      // With `keeps`, publishing writes the empty list over the stored one, too.
      log.events = [];
      publish();
    },
    end() {
      for (const leave of leaves) leave();
    },
  };
}

import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { createEventLog, sessionOf, stepEventLog } from './eventLog.ts';
import { eventNameOf } from './eventName.ts';
import type { SessionEvent } from './sessionEvents.ts';
import type { StoredRows } from './storedRows.ts';

export interface EventRecording {
  clear(): void;
  end(): void;
}

/** Follows the live race. With `stored` it goes on with what was recorded before a reload. */
export function recordEvents(
  show: (events: readonly SessionEvent[]) => void,
  stored?: StoredRows<SessionEvent>,
): EventRecording {
  const client = getOverlayHubClient();
  let log = createEventLog();
  let event = '';

  function publish() {
    show(log.events);
    stored?.write(event, log.events);
  }
  function follow(session: SessionPayload) {
    const next = eventNameOf(session);
    if (next === event) return;
    const known =
      stored?.read({ event: next, ...sessionOf(session), sessionTime: session.sessionTime }) ?? [];
    if (event === '' && known.length > 0) {
      log = createEventLog(known);
      show(known);
    }
    event = next;
  }

  const leaves = [
    // Only read, but nobody sends what nobody wants.
    client.on('director', () => {}),
    client.on('session', follow),
    client.on('standings', ({ cars }, { sessionTime }) => {
      const session = client.lastPayload('session');
      const replay = client.lastPayload('director')?.replay;
      if (!session || !replay) return;
      const before = log.events;
      const isReplay = replay.state !== 'live';
      stepEventLog(log, { cars, sessionTime, wallTime: Date.now(), isReplay, session });
      if (log.events !== before) publish();
    }),
  ];
  return {
    clear() {
      log.events = [];
      publish();
    },
    end() {
      for (const leave of leaves) leave();
    },
  };
}

// Events that a page finds in the standings as they come in. One log for the whole page, which all its graphics read.
import { useSyncExternalStore } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { listeners } from '#common/lib/listeners.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';
import { serviceNow } from '../../core/live/serviceClock.ts';

/** A step changes its state and gives the new events, the first one found first. Times: seconds, and ms of the service's clock. */
export type EventStep<State, Event> = (
  state: State,
  cars: readonly StandingsCar[],
  sessionTime: number,
  wallTime: number,
) => Event[];

export interface StandingsEvents<Event> {
  /** The newest first. Starts the log: what the standings held before is no news. */
  getEvents: () => readonly Event[];
  /** Null while nobody has asked for events. */
  peekEvents: () => readonly Event[] | null;
  subscribe: (listener: () => void) => () => void;
  reset: () => void;
}

const MAX_EVENTS = 100;

export function standingsEvents<State, Event>(
  step: EventStep<State, Event>,
  freshState: () => State,
  getClient: () => Pick<OverlayHubClient, 'on'>,
): StandingsEvents<Event> {
  const changes = listeners<void>();
  let state = freshState();
  let events: readonly Event[] = [];
  let hasStarted = false;

  function reset(): void {
    events = [];
    state = freshState();
    changes.emit();
  }

  function start(): void {
    if (hasStarted) return;
    hasStarted = true;
    let session: string | null = null;
    const client = getClient();
    client.on('session', (payload) => {
      const key = sessionKey(payload);
      if (key && session && key !== session) reset();
      session = key ?? session;
    });
    client.on('standings', ({ cars }, { sessionTime }) => {
      const found = step(state, cars, sessionTime, serviceNow());
      if (found.length === 0) return;
      events = [...found.reverse(), ...events].slice(0, MAX_EVENTS);
      changes.emit();
    });
  }

  return {
    getEvents() {
      start();
      return events;
    },
    peekEvents: () => (hasStarted ? events : null),
    subscribe(listener) {
      start();
      return changes.subscribe(listener);
    },
    reset,
  };
}

export function useStandingsEvents<Event>(log: StandingsEvents<Event>): readonly Event[] {
  return useSyncExternalStore(log.subscribe, log.getEvents);
}

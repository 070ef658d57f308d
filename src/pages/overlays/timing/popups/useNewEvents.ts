import { useEffect, useEffectEvent, useRef } from 'react';

/** Hands on what is new in a log, the oldest first. What it held before the graphic was there is no news. */
export function useNewEvents<Event extends { id: number }>(
  events: readonly Event[],
  onNew: (events: Event[]) => void,
): void {
  const lastId = useRef(events[0]?.id ?? 0);
  const tell = useEffectEvent(onNew);
  useEffect(() => {
    const seen = lastId.current;
    // Numbers begin again with each session, whose log is empty at first.
    lastId.current = events[0]?.id ?? 0;
    const found = events.filter(({ id }) => id > seen);
    if (found.length > 0) tell(found.reverse());
  }, [events]);
}

import { useEffect } from 'react';
import { showLeftOverSimUi } from '../replay/simUi.ts';
import { recordEvents } from './recordEvents.ts';
import { type SessionEvent, sessionEvents } from './sessionEvents.ts';
import { storedRows } from './storedRows.ts';

const stored = storedRows<SessionEvent>('qor.events');

/** Records for all windows what happens in the race. Shows nothing. */
export function EventRecorder() {
  useEffect(() => {
    const keeper = sessionEvents.keep((request) => recording[request]());
    const recording = recordEvents(keeper.publish, stored);
    return () => {
      recording.end();
      keeper.close();
    };
  }, []);
  // A clip that was being made when the window closed has left it hidden.
  useEffect(showLeftOverSimUi, []);
  return null;
}

import { useEffect } from 'react';
import { showLeftOverSimUi } from '../replay/simUi.ts';
import { recordEvents } from './recordEvents.ts';
import { sessionEvents } from './sessionEvents.ts';

/** Records for all windows what happens in the race. Shows nothing. */
export function EventRecorder() {
  useEffect(() => {
    const keeper = sessionEvents.keep((request) => recording[request]());
    const recording = recordEvents(keeper.publish, { keeps: true });
    return () => {
      recording.end();
      keeper.close();
    };
  }, []);
  // A clip that was being made when the window closed has left it hidden.
  useEffect(showLeftOverSimUi, []);
  return null;
}

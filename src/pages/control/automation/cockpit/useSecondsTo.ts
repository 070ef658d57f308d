import { useEffect, useState } from 'react';
import { serviceNow } from '../../../core/live/serviceClock.ts';

const LOOK_MS = 250;

/** Whole seconds until then, by the service's clock in ms, rounded up; 0 when it is past. */
export function useSecondsTo(time: number): number {
  const left = () => Math.max(0, Math.ceil((time - serviceNow()) / 1000));
  const [, setSeconds] = useState(left);
  useEffect(() => {
    const look = () => setSeconds(Math.max(0, Math.ceil((time - serviceNow()) / 1000)));
    look();
    const timer = setInterval(look, LOOK_MS);
    return () => clearInterval(timer);
  }, [time]);
  return left();
}

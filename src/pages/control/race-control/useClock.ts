import { useEffect, useState } from 'react';
import { serviceNow } from '../../core/live/serviceClock.ts';

/** The service's clock in ms, every second while somebody needs it. */
export function useClock(runs: boolean): number {
  const [now, setNow] = useState(serviceNow);
  useEffect(() => {
    if (!runs) return;
    setNow(serviceNow());
    const timer = setInterval(() => setNow(serviceNow()), 1000);
    return () => clearInterval(timer);
  }, [runs]);
  return now;
}

import { useEffect, useState } from 'react';
import { getBridge } from '../../../core/bridge/getBridge.ts';

/** Whether the operator is to be asked for his account, which happens once; and what notes that he was. */
export function useFirstRun(delayMs: number): [isDue: boolean, finish: () => void] {
  const [isPending, setPending] = useState(false);
  const [isTime, setTime] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setTime(true), delayMs);
    return () => clearTimeout(timer);
  }, [delayMs]);
  useEffect(() => {
    getBridge()
      .getSession?.()
      .then(
        ({ firstRunPending, loggedIn }) => {
          if (firstRunPending && loggedIn) markSeen();
          else setPending(firstRunPending);
        },
        () => {},
      );
  }, []);
  const finish = () => {
    setPending(false);
    markSeen();
  };
  return [isPending && isTime, finish];
}

function markSeen(): void {
  void getBridge()
    .markFirstRunLoginSeen?.()
    .catch(() => {});
}

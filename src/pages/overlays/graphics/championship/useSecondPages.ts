import { useEffect, useState } from 'react';

/** The page shown, from 0; all take turns. New standings come once a second, and pages turn at the same pace. */
export function useSecondPages(pages: number, seconds: number): number {
  const [passed, setPassed] = useState(0);
  const turns = pages > 1;
  useEffect(() => {
    if (!turns) return;
    const timer = setInterval(() => setPassed((before) => before + 1), 1000);
    return () => clearInterval(timer);
  }, [turns]);
  return turns ? Math.floor(passed / seconds) % pages : 0;
}

import { useEffect, useState } from 'react';
import { useTopic } from '../../core/live/topicHooks.ts';

/** After a replay the places come back within this time. */
const BACK_MS = 1500;

/** Whether the cars stand as a replay shows them: who is in the pits there, or has lost places, is no news. */
export function useCarsAreReplayed(enabled = true): boolean {
  const inReplay = useTopic('director', ({ replay }) => replay.state !== 'live', Object.is, enabled) ?? false;
  const [isReplayed, setReplayed] = useState(inReplay);
  if (inReplay && !isReplayed) setReplayed(true);
  useEffect(() => {
    if (inReplay || !isReplayed) return;
    const back = setTimeout(() => setReplayed(false), BACK_MS);
    return () => clearTimeout(back);
  }, [inReplay, isReplayed]);
  return isReplayed;
}

import { use, useLayoutEffect } from 'react';
import { FrameRootContext } from './frameContexts.ts';

/** Tells operators which overlay has the place of this one. For what draws nothing meanwhile, so that no frame could tell. */
export function useTellRival(rival: string | null): void {
  const root = use(FrameRootContext);
  useLayoutEffect(() => {
    if (!root || rival === null) return;
    root.dataset.rival = rival;
    return () => {
      delete root.dataset.rival;
    };
  }, [root, rival]);
}

import { useEffect, useState } from 'react';
import { createStore, useStore } from './state/store.ts';

const inFront = createStore<Element | null>(null);

/**
 * The control window can hold the editors twice: as its page, and in a tab of its dock that lies behind. Both show the
 * same open work, and would hear the same keys and open the same dialogs. So only the one that was seen last draws.
 */
export function useInFront() {
  const [root, setRoot] = useState<Element | null>(null);
  useEffect(() => {
    if (!root) return;
    const seen = new IntersectionObserver((entries) => {
      if (entries.at(-1)?.isIntersecting) inFront.set(root);
    });
    seen.observe(root);
    return () => {
      seen.disconnect();
      if (inFront.get() === root) inFront.set(null);
    };
  }, [root]);
  return { setRoot, isInFront: useStore(inFront, (now) => root !== null && now === root) };
}

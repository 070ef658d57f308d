// What helps a newcomer asks here before it shows, so that never two of them talk at once.
import { useEffect } from 'react';
import { createStore, type Store, useStore } from './store.ts';

/** The first that wants to be seen is. */
const guides = ['tour', 'start', 'mission', 'missionPrompt', 'checklist', 'tips'] as const;
export type Guide = (typeof guides)[number];

const wishes: Store<readonly Guide[]> = createStore<readonly Guide[]>([]);

/** Whether the guide may show now. It asks with each change of its wish. */
export function useGuidanceSlot(guide: Guide, wants: boolean): boolean {
  useEffect(() => {
    if (!wants) return;
    wishes.set([...wishes.get(), guide]);
    return () => {
      const left = [...wishes.get()];
      left.splice(left.indexOf(guide), 1);
      wishes.set(left);
    };
  }, [guide, wants]);
  const first = useStore(wishes, (all) => guides.find((one) => all.includes(one)));
  return wants && first === guide;
}

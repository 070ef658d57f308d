import { useGraphic } from '../graphic/builder.ts';
import { useStore } from '../state/store.ts';
import { hiddenNow } from './HiddenWatch.tsx';
import { keptBack } from './standIns.ts';

/** Elements that the canvas doesn't draw, as another one is seen in their place. What is selected without that one is drawn. */
export function useKeptBack(): ReadonlySet<string> {
  const waiting = useStore(hiddenNow, (ids) => ids);
  return useGraphic((draft, { tried, selection }) => keptBack(tried ?? draft, waiting, selection.ids));
}

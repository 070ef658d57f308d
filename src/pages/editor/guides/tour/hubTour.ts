import { goTo, place } from '../../state/intent.ts';
import { createStore, type Store } from '../../state/store.ts';

/** The tour of the home runs. */
export const isHubTourOpen: Store<boolean> = createStore(false);

/** It shows the first page of the home, wherever it is asked for. */
export async function startHubTour(): Promise<void> {
  const now = place.get();
  if ('page' in now && now.page === 'home') return isHubTourOpen.set(true);
  if (await goTo({ page: 'home' })) isHubTourOpen.set(true);
}

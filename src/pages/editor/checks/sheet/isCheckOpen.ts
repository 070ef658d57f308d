import { createStore, type Store } from '../../state/store.ts';

/** Whether the sheet of the open graphic or look is shown. Whoever speaks of findings can open it. */
export const isCheckOpen: Store<boolean> = createStore(false);

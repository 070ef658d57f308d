import { createStore, type Store } from '../../state/store.ts';

/** Whether somebody asks for another look or graphic. */
export const startDialog: Store<boolean> = createStore(false);

// Dialogs that subjects open and may not import.
import type { CustomTheme } from './look.ts';
import { createStore, type Store } from './store.ts';

export type WindowDialog =
  | { readonly kind: 'myData'; readonly tableId?: string }
  | { readonly kind: 'shareLook'; readonly look: CustomTheme };

export const windowDialog: Store<WindowDialog | null> = createStore<WindowDialog | null>(null);
/** Those that the page has: nothing else should be offered. */
export const offeredDialogs: Store<readonly WindowDialog['kind'][]> = createStore<
  readonly WindowDialog['kind'][]
>([]);

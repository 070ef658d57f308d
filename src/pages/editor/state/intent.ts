// Where the editors are, and the one way to go elsewhere.
import { notify } from './notice.ts';
import { saveOpenWork } from './openWork.ts';
import { createStore, type Store } from './store.ts';

/** "shipped": what the program draws itself in that theme. */
export type TemplateStart =
  | { readonly kind: 'blank' }
  | { readonly kind: 'template' | 'saved'; readonly id: string }
  | { readonly kind: 'shipped'; readonly overlayKey: string; readonly theme: string };

export type EditorIntent =
  | { readonly kind: 'broadcast'; readonly overlayKey?: string }
  | {
      readonly kind: 'graphic';
      readonly design: string | null;
      readonly docId?: string;
      readonly mission?: string;
      readonly start?: TemplateStart;
      readonly query?: string;
      readonly back?: EditorIntent;
    };

export type HubPageId = 'home' | 'projects' | 'starred' | 'pack' | 'templates' | 'learn' | 'brand' | 'data';

export type Place =
  /** `query`: what the page is to be searched for. */
  { readonly page: HubPageId; readonly query?: string } | { readonly editor: EditorIntent };

/** `visit` is another one each time: whoever comes to the same page again finds it as new. */
export const place: Store<Place & { readonly visit: number }> = createStore<
  Place & { readonly visit: number }
>({ page: 'home', visit: 0 });

let asked = 0;

/**
 * Saves first what is open. False: something stays unsaved, and the person stays where he is. When another place is
 * asked for in the meantime, that one counts.
 */
export async function goTo(next: Place): Promise<boolean> {
  asked += 1;
  const mine = asked;
  if (!(await saveOpenWork())) {
    notify('control.studio.open.unsaved');
    return false;
  }
  if (mine === asked) place.set({ ...next, visit: place.get().visit + 1 });
  return true;
}

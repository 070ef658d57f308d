// The three editors of the classic frame: a look page by page, one graphic, and the whole look.
import { readStorage } from '../../core/storage/readStorage.ts';
import { lookView, showLook } from '../broadcast/scenes/lookView.ts';
import { designs } from '../graphic/designs.ts';
import { openGraphic } from '../hub/openGraphic.ts';
import { goTo, type Place, place } from '../state/intent.ts';
import { useStore } from '../state/store.ts';

export const classicModes = ['studio', 'builder', 'theme'] as const;
export type ClassicMode = (typeof classicModes)[number];

const KEY = 'qor.editor.classicMode';

export function useClassicMode(): ClassicMode {
  const isGraphic = useStore(place, isGraphicOpen);
  const view = useStore(lookView, ({ kind }) => kind);
  if (isGraphic) return 'builder';
  return view === 'pages' ? 'studio' : 'theme';
}

const isGraphicOpen = (now: Place) => 'editor' in now && now.editor.kind === 'graphic';

/** Saves first what is open, and stays where that fails. `isKept`: the next start begins there. */
export async function chooseMode(mode: ClassicMode, isKept = true): Promise<void> {
  const isThere = isGraphicOpen(place.get()) === (mode === 'builder');
  if (!isThere && !(await goTo({ editor: mode === 'builder' ? lastGraphic() : { kind: 'broadcast' } })))
    return;
  if (mode !== 'builder') showLook({ kind: mode === 'studio' ? 'pages' : 'sheet' });
  if (!isKept) return;
  try {
    localStorage.setItem(KEY, mode);
  } catch {
    // The next start begins with the whole look.
  }
}

/** The one that was open before; without one, the templates. */
function lastGraphic() {
  const last = openGraphic.get();
  const id = typeof last === 'string' ? undefined : last.draft.id;
  const { drafts, published } = designs.get();
  const isStored = [...drafts, ...published].some((doc) => doc.id === id);
  return { kind: 'graphic', design: null, ...(isStored && id && { docId: id }) } as const;
}

/** As it was left; whoever has named a graphic is taken there. */
export function resumeMode(): void {
  if ('editor' in place.get()) return;
  void chooseMode(lastMode());
}

/** That somebody has chosen. */
export function lastMode(): ClassicMode {
  const stored = readStorage(KEY);
  return classicModes.find((mode) => mode === stored) ?? 'theme';
}

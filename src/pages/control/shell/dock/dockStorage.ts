// What the browser keeps of the dock.

const LAYOUT_KEY = 'qor.dock.layout.v8';
const KNOWN_KEY = 'qor.dock.known.v1';
const PRESET_KEY = 'qor.dock.preset.v1';

type Store = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

export type DockStorage = ReturnType<typeof createDockStorage>;

/** Reading gives what there is, maybe damaged. Writing never fails: without storage the dock works for this run. */
export function createDockStorage(storage: () => Store = () => localStorage) {
  const read = (key: string) => {
    try {
      return storage().getItem(key);
    } catch {
      return null;
    }
  };
  const write = (key: string, text: string) => {
    try {
      storage().setItem(key, text);
    } catch {
      // Full, or forbidden.
    }
  };
  return {
    /** The widget's own JSON. */
    layout: () => read(LAYOUT_KEY),
    forgetLayout() {
      try {
        storage().removeItem(LAYOUT_KEY);
      } catch {
        // There is none.
      }
    },
    saveLayout: (layout: unknown) => write(LAYOUT_KEY, JSON.stringify(layout)),
    /** Every panel that this layout has ever held: one that the operator has closed doesn't come back by itself. */
    known(): Set<string> {
      try {
        const ids: unknown = JSON.parse(read(KNOWN_KEY) ?? '[]');
        return new Set(Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : []);
      } catch {
        return new Set();
      }
    },
    saveKnown: (ids: Iterable<string>) => write(KNOWN_KEY, JSON.stringify([...new Set(ids)])),
    preset: () => read(PRESET_KEY),
    savePreset: (id: string) => write(PRESET_KEY, id),
  };
}

export const dockStorage = createDockStorage();

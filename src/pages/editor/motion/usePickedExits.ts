import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ExitChoice } from '../doc/exits.ts';
import { useGraphic } from '../graphic/builder.ts';
import { createStore, type Store, useStore } from '../state/store.ts';

/** By graphic and layer. In a graphic itself "as it came" and "fades" look alike for what fades in. */
const picked: Store<Readonly<Record<string, ExitChoice>>> = createStore({});

type Layer = Pick<GraphicElement, 'id'>;

interface PickedExits {
  readonly exitOf: (layer: Layer) => ExitChoice | undefined;
  readonly pick: (layers: readonly Layer[], choice: ExitChoice) => void;
}

/** Which way out was chosen for each layer, whichever panel it was chosen in. */
export function usePickedExits(): PickedExits {
  const docId = useGraphic(({ id }) => id);
  const all = useStore(picked, (now) => now);
  const keyOf = ({ id }: Layer) => `${docId} ${id}`;
  return {
    exitOf: (layer) => all[keyOf(layer)],
    pick: (layers, choice) =>
      picked.set({ ...all, ...Object.fromEntries(layers.map((layer) => [keyOf(layer), choice])) }),
  };
}

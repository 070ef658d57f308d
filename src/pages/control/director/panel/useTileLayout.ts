/*
 * Keeps the places of the tiles and the list of hidden ones as two separate stored values, with
 * the ways to change them.
 */
import { useStoredState } from '../../../core/storage/useStoredState.ts';
import {
  defaultLayout,
  hiddenAtFirst,
  packTiles,
  readTileLayout,
  type TileId,
  type TileRect,
  tiles,
} from './tiles.ts';

/** Where the operator has put the tiles. */
export function useTileLayout() {
  const [layout, setLayout] = useStoredState('qor.director.layout.v2', readTileLayout, JSON.stringify);
  const [hidden, setHidden] = useStoredState('qor.director.hidden.v1', readHidden, JSON.stringify);
  return {
    layout,
    hidden,
    // Stored as given, without packing, so tiles may overlap in the stored layout.
    place: (id: TileId, rect: TileRect) => setLayout({ ...layout, [id]: rect }),
    hide: (id: TileId) => setHidden([...hidden, id]),
    /** Where it stood, or below what stands there now. */
    show(id: TileId) {
      // The tile must be off the hidden list before packing, as packTiles leaves hidden ones where
      // they are.
      const others = hidden.filter((one) => one !== id);
      setHidden(others);
      setLayout(packTiles(layout, others));
    },
    reset() {
      setLayout(defaultLayout);
      setHidden([]);
    },
  };
}

function readHidden(stored: string | null): readonly TileId[] {
  try {
    const value: unknown = JSON.parse(stored ?? 'null');
    // Drops unknown and repeated ids. An empty list stays empty: nothing is hidden then.
    if (Array.isArray(value)) return tiles.map(({ id }) => id).filter((id) => value.includes(id));
  } catch {
    // As at first.
  }
  return hiddenAtFirst;
}

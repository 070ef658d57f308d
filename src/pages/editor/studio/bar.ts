// What other subjects put into the bar above the canvas.
import type { ComponentType } from 'react';
import type { Surface } from '../state/panels.ts';

export type BarKey = 'resize' | 'preview' | 'check' | 'publish';

// biome-ignore format: one key a line
export const barKeys: { readonly [S in Surface]: { readonly [K in BarKey]?: () => Promise<ComponentType> } } = {
  graphic: {
  },
  broadcast: {
  },
};

export interface FileMenuProps {
  readonly onClose: () => void;
}

/** By the entry of the File menu: mounted when it is chosen, until it closes itself. */
// biome-ignore format: one entry a line
export const fileMenu: { readonly [S in Surface]: { readonly [id: string]: () => Promise<ComponentType<FileMenuProps>> } } = {
  graphic: {
  },
  broadcast: {
  },
};

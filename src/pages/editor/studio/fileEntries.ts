// The File menu, from top to bottom. An entry is there when somebody does it.
import type { IconName } from '../../core/ui/icons.ts';
import { createStore, type Store } from '../state/store.ts';

export interface FileEntry {
  readonly id: string;
  readonly icon: IconName;
  readonly keys?: string;
  /** Begins a new group. */
  readonly begins?: true;
}

// biome-ignore format: one entry a line
export const fileEntries: readonly FileEntry[] = [
  { id: 'newDesign', icon: 'file-plus' },
  { id: 'copies', icon: 'copy' },
  { id: 'resize', icon: 'resize' },
  { id: 'versions', icon: 'history', begins: true },
  { id: 'backup', icon: 'device-floppy' },
  { id: 'import', icon: 'file-import' },
  { id: 'export', icon: 'file-export' },
  { id: 'exportImage', icon: 'photo' },
  { id: 'useAsSting', icon: 'transition-right', begins: true },
  { id: 'allSettings', icon: 'adjustments-horizontal' },
  { id: 'ai', icon: 'robot' },
  { id: 'detailedView', icon: 'layout-list', begins: true },
  { id: 'simpleView', icon: 'layout-2' },
  { id: 'showHints', icon: 'keyboard' },
  { id: 'shortcuts', icon: 'keyboard', keys: '?', begins: true },
  { id: 'learn', icon: 'library' },
  { id: 'help', icon: 'help-circle' },
];

/** The entry whose dialog is open; other places of the studio open it here, too. */
export const openFileEntry: Store<string | null> = createStore<string | null>(null);

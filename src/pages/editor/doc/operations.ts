// What can be done with the selected elements: one record an operation, for the keys of the canvas, the toolbar, the
// context menu, the list of shortcuts and the list of layers.
import type { IconName } from '../../core/ui/icons.ts';
import { deleteSelected, duplicateSelected, zorder } from './arrange.ts';
import type { Edit } from './edit.ts';

export interface Operation {
  readonly id: string;
  readonly labelKey: string;
  readonly icon: IconName;
  /** "Mod+Shift+D"; Mod is the command key on a Mac, and Ctrl elsewhere. */
  readonly keys?: string;
  readonly edit: Edit;
}

// biome-ignore format: one operation a line
export const operations = [
  { id: 'duplicate', labelKey: 'control.builder.menu.duplicate', icon: 'copy', keys: 'Mod+D', edit: duplicateSelected },
  { id: 'delete', labelKey: 'control.builder.menu.delete', icon: 'trash', keys: 'Delete', edit: deleteSelected },
  { id: 'bringFront', labelKey: 'control.builder.menu.bringFront', icon: 'stack-front', keys: 'Mod+Shift+]', edit: zorder('front') },
  { id: 'bringForward', labelKey: 'control.builder.menu.bringForward', icon: 'stack-pop', keys: 'Mod+]', edit: zorder('forward') },
  { id: 'sendBackward', labelKey: 'control.builder.menu.sendBackward', icon: 'stack-push', keys: 'Mod+[', edit: zorder('backward') },
  { id: 'sendBack', labelKey: 'control.builder.menu.sendBack', icon: 'stack-back', keys: 'Mod+Shift+[', edit: zorder('back') },
] as const satisfies readonly Operation[];

// What can be done with the selected elements: one record an operation, for the keys of the canvas, the toolbar, the
// context menu, the list of shortcuts and the list of layers.
import type { IconName } from '../../core/ui/icons.ts';
import { deleteSelected, duplicateSelected, zorder } from './arrange.ts';
import type { Edit } from './edit.ts';
import { ungroupSelected } from './groups.ts';
import { align, distribute } from './place/align.ts';
import { swapRowClusters } from './place/swapRowClusters.ts';

/**
 * Each record in the list below is checked against this shape by `satisfies`, which reports a
 * missing field or an unknown icon name but leaves the literal types of the records as they are.
 */
export interface Operation {
  /**
   * These literals make up OperationId, so renaming one also changes that union, and code typed
   * with the old id stops compiling.
   */
  readonly id: string;
  /**
   * A key such as "control.builder.menu.delete", not words that can be shown as they are.
   */
  readonly labelKey: string;
  readonly icon: IconName;
  /** "Mod+Shift+D"; Mod is the command key on a Mac, and Ctrl elsewhere. */
  readonly keys?: string;
  /**
   * Takes the document and the selection. Those made by a call, such as align('left') or
   * zorder('front'), are built once when the module loads, so a record holds the same function for
   * good.
   */
  readonly edit: Edit;
}

// biome-ignore format: one operation a line
const all = [
  { id: 'duplicate', labelKey: 'control.builder.menu.duplicate', icon: 'copy', keys: 'Mod+D', edit: duplicateSelected },
  { id: 'delete', labelKey: 'control.builder.menu.delete', icon: 'trash', keys: 'Delete', edit: deleteSelected },
  { id: 'bringFront', labelKey: 'control.builder.menu.bringFront', icon: 'stack-front', keys: 'Mod+Shift+]', edit: zorder('front') },
  { id: 'bringForward', labelKey: 'control.builder.menu.bringForward', icon: 'stack-pop', keys: 'Mod+]', edit: zorder('forward') },
  { id: 'sendBackward', labelKey: 'control.builder.menu.sendBackward', icon: 'stack-push', keys: 'Mod+[', edit: zorder('backward') },
  { id: 'sendBack', labelKey: 'control.builder.menu.sendBack', icon: 'stack-back', keys: 'Mod+Shift+[', edit: zorder('back') },
  { id: 'ungroup', labelKey: 'control.builder.menu.ungroup', icon: 'box-multiple', keys: 'Mod+Shift+G', edit: ungroupSelected },
  { id: 'alignLeft', labelKey: 'control.builder.align.left', icon: 'layout-align-left', edit: align('left') },
  { id: 'alignHCenter', labelKey: 'control.builder.align.hcenter', icon: 'layout-align-center', edit: align('hcenter') },
  { id: 'alignRight', labelKey: 'control.builder.align.right', icon: 'layout-align-right', edit: align('right') },
  { id: 'alignTop', labelKey: 'control.builder.align.top', icon: 'layout-align-top', edit: align('top') },
  { id: 'alignVMiddle', labelKey: 'control.builder.align.vmiddle', icon: 'layout-align-middle', edit: align('vmiddle') },
  { id: 'alignBottom', labelKey: 'control.builder.align.bottom', icon: 'layout-align-bottom', edit: align('bottom') },
  { id: 'distributeH', labelKey: 'control.builder.distributeH', icon: 'layout-distribute-vertical', edit: distribute('h') },
  { id: 'distributeV', labelKey: 'control.builder.distributeV', icon: 'layout-distribute-horizontal', edit: distribute('v') },
  { id: 'columnLeft', labelKey: 'control.builder.menu.columnLeft', icon: 'arrow-left', keys: 'Mod+ArrowLeft', edit: swapRowClusters(-1) },
  { id: 'columnRight', labelKey: 'control.builder.menu.columnRight', icon: 'arrow-right', keys: 'Mod+ArrowRight', edit: swapRowClusters(1) },
] as const satisfies readonly Operation[];

/**
 * Read off the list itself, so a new record widens the union with no second place to keep in step.
 * It needs the `as const` there: without it every id would be a plain string.
 */
export type OperationId = (typeof all)[number]['id'];

/**
 * Widened to Operation, so that `keys` can be read from every entry as an optional string,
 * although the align and distribute records have none. Only the id keeps its narrow type.
 */
export const operations: readonly (Operation & { readonly id: OperationId })[] = all;

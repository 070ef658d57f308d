// The keys of the editors, as their sheet lists them.

export interface Shortcut {
  /** Keys and what stands between them, with blanks: "Mod + Shift + Z or Mod + Y". */
  readonly keys: string;
  /**
   * The key of a text, not its words. Several entries use a key of the menu,
   * `control.builder.menu.group` for one, so a change of that text changes both places.
   */
  readonly labelKey: string;
  /** With Shift it does more. */
  readonly shift?: true;
}

// biome-ignore format: one shortcut a line
const canvas = {
  nudge: { keys: '↑ ↓ ← →', labelKey: 'control.builder.shortcuts.nudge' },
  nudgeCoarse: { keys: 'Shift + ↑↓←→', labelKey: 'control.builder.shortcuts.nudgeCoarse' },
  columnLeft: { keys: 'Mod + ArrowLeft', labelKey: 'control.builder.menu.columnLeft' },
  columnRight: { keys: 'Mod + ArrowRight', labelKey: 'control.builder.menu.columnRight' },
  delete: { keys: 'Delete Backspace', labelKey: 'control.builder.shortcuts.delete' },
  deselect: { keys: 'Escape', labelKey: 'control.builder.shortcuts.deselect' },
  nextElement: { keys: 'Tab', labelKey: 'control.builder.shortcuts.nextElement' },
  selectAll: { keys: 'Mod + A', labelKey: 'control.builder.shortcuts.selectAll' },
  duplicate: { keys: 'Mod + D', labelKey: 'control.builder.shortcuts.duplicate' },
  group: { keys: 'Mod + G', labelKey: 'control.builder.menu.group' },
  ungroup: { keys: 'Mod + Shift + G', labelKey: 'control.builder.menu.ungroup' },
  undo: { keys: 'Mod + Z', labelKey: 'control.builder.shortcuts.undo' },
  redo: { keys: 'Mod + Shift + Z or Mod + Y', labelKey: 'control.builder.shortcuts.redo' },
  forward: { keys: 'Mod + ]', labelKey: 'control.builder.shortcuts.forward', shift: true },
  backward: { keys: 'Mod + [', labelKey: 'control.builder.shortcuts.backward', shift: true },
  copy: { keys: 'Mod + C', labelKey: 'control.builder.shortcuts.copy' },
  paste: { keys: 'Mod + V', labelKey: 'control.builder.shortcuts.paste' },
  copyStyle: { keys: 'Mod + Alt + C', labelKey: 'control.builder.shortcuts.copyStyle' },
  pasteStyle: { keys: 'Mod + Alt + V', labelKey: 'control.builder.shortcuts.pasteStyle' },
  editRow: { keys: 'DoubleClick or Enter', labelKey: 'control.builder.shortcuts.editRow' },
  marquee: { keys: 'Drag', labelKey: 'control.builder.shortcuts.marquee', shift: true },
  zoomWheel: { keys: 'Mod + Wheel', labelKey: 'control.builder.shortcuts.zoomWheel' },
  pan: { keys: 'Space + Drag', labelKey: 'control.builder.shortcuts.pan' },
  scale: { keys: 'Alt + CornerDrag', labelKey: 'control.builder.shortcuts.scale' },
  freeDrag: { keys: 'Alt + Drag', labelKey: 'control.builder.shortcuts.freeDrag' },
  rotate: { keys: 'RotateHandle', labelKey: 'control.builder.shortcuts.rotate', shift: true },
  shapePoints: { keys: 'ShapeDot', labelKey: 'control.builder.shortcuts.shapePoints' },
  selectLayers: { keys: 'Shift + Enter', labelKey: 'control.builder.shortcuts.selectLayers' },
  renameLayer: { keys: 'F2', labelKey: 'control.builder.shortcuts.renameLayer' },
  reorderLayer: { keys: 'Alt + ↑↓', labelKey: 'control.builder.shortcuts.reorderLayer' },
  help: { keys: '?', labelKey: 'control.builder.shortcuts.help' },
} as const satisfies Readonly<Record<string, Shortcut>>;

/**
 * Stands outside `canvas` because both lists below name it on its own. Its form with Shift is
 * written out, since `shift` is for keys that do more with Shift.
 */
const nextArea: Shortcut = { keys: 'F6 or Shift + F6', labelKey: 'control.studio.shortcuts.cycle' };

/**
 * Holds each entry of `canvas` in the order in which it is written there, then `nextArea`. A new
 * entry above is listed here without a further step. shortcuts.test.ts compares this list with the
 * keys of the operations, so the spelling counts: " + " joins the keys of one shortcut and a blank
 * parts one from the next.
 */
export const graphicShortcuts: readonly Shortcut[] = [...Object.values(canvas), nextArea];

/**
 * A choice by name: a new entry of `canvas` is not listed here until it is added. The entries
 * taken from `canvas` are the same objects, so their keys and labels cannot differ between the two
 * lists. The arrows and Home and End have entries of their own, because here they carry the labels
 * for pages and not the one for nudging.
 */
export const lookShortcuts: readonly Shortcut[] = [
  canvas.undo,
  canvas.redo,
  { keys: '← →', labelKey: 'control.studio.shortcuts.page' },
  { keys: 'Home End', labelKey: 'control.studio.shortcuts.pageEnds' },
  canvas.zoomWheel,
  canvas.pan,
  nextArea,
  canvas.help,
];

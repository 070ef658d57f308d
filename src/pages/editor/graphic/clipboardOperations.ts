// What the clipboard of the window does with the selected elements, for the keys of the canvas and for menus.
import type { IconName } from '../../core/ui/icons.ts';
import type { BuilderController } from './builder.ts';
import { type Clipboard, copySelection, copyStyle, pasteClipboard, pasteStyle } from './clipboard.ts';
import './graphicTexts.ts';

export interface ClipboardOperation {
  readonly id: 'copy' | 'paste' | 'copyStyle' | 'pasteStyle';
  readonly labelKey: string;
  readonly icon: IconName;
  readonly keys: string;
  readonly run: (builder: BuilderController) => unknown;
  /** Without anything in there it can't be done. */
  readonly takes?: (clipboard: Clipboard) => unknown;
}

// biome-ignore format: one operation a line
export const clipboardOperations: readonly ClipboardOperation[] = [
  { id: 'copy', labelKey: 'control.builder.menu.copy', icon: 'clipboard', keys: 'Mod+C', run: copySelection },
  { id: 'paste', labelKey: 'control.builder.menu.paste', icon: 'clipboard-list', keys: 'Mod+V', run: pasteClipboard, takes: ({ copied }) => copied },
  { id: 'copyStyle', labelKey: 'control.builder.menu.copyStyle', icon: 'color-picker', keys: 'Mod+Alt+C', run: copyStyle },
  { id: 'pasteStyle', labelKey: 'control.builder.menu.pasteStyle', icon: 'brush', keys: 'Mod+Alt+V', run: pasteStyle, takes: ({ style }) => style },
];

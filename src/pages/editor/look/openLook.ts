import { createLookEditor } from './createLookEditor.ts';
import type { ThemeEditorController } from './lookEditor.ts';

let open: ThemeEditorController | null = null;

/** The look that the page has open. It stays open, with its undo, while the operator looks at another page. */
export function openLook(): ThemeEditorController {
  open ??= createLookEditor();
  return open;
}

import { createLookEditor } from './createLookEditor.ts';
import type { LookEditor } from './lookEditor.ts';

let open: LookEditor | null = null;

/** The look that the page has open. It stays open, with its undo, while the operator looks at another page. */
export function openLook(): LookEditor {
  open ??= createLookEditor();
  return open;
}

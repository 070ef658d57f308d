import { withStripOfPlates } from '../../../brand/setLookColour.ts';
import type { LookEditor } from '../../../look/lookEditor.ts';
import type { CustomTheme } from '../../../state/look.ts';

/** The same look, but its strips always go with its plates and texts, in the same step of the history. */
export function withDerivedStrip(editor: LookEditor): LookEditor {
  const derived: Partial<LookEditor> = {
    edit: (change, mark) =>
      editor.edit(
        (look) => stripFollows(look, typeof change === 'function' ? change(look) : { ...look, ...change }),
        mark,
      ),
    tryOut: (change) =>
      editor.tryOut(
        change &&
          ((draft) => {
            const next = change(draft);
            return { ...next, look: stripFollows(draft.look, next.look) };
          }),
      ),
  };
  return Object.assign(Object.create(editor) as LookEditor, derived);
}

function stripFollows(before: CustomTheme, next: CustomTheme): CustomTheme {
  return next.colors === before.colors ? next : withStripOfPlates(next);
}

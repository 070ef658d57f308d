import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { countBindings } from '../doc/capacity.ts';
import type { Edit } from '../doc/edit.ts';
import { useBuilder } from '../graphic/builder.ts';

/** Every test of a rule reads a live value. A graphic that holds too many already can still be changed. */
function needsTooMany(before: GraphicDoc, after: GraphicDoc): boolean {
  const count = countBindings(after);
  return count > docLimits.bindings && count > countBindings(before);
}

interface RuleChange {
  /** False when it couldn't be made. */
  readonly change: (edit: Edit, mark?: string) => boolean;
  /** The last change was refused, since the graphic reads as many live values as it may. */
  readonly isFull: boolean;
}

/** Changes the open graphic; a panel with rules says itself when there is no room for another one. */
export function useRuleChange(): RuleChange {
  const builder = useBuilder();
  const [isFull, setFull] = useState(false);
  return {
    isFull,
    change(edit, mark) {
      const before = builder.draft;
      const edited = edit(before, builder.get().selection);
      const isTooMuch = !('refused' in edited) && needsTooMany(before, 'doc' in edited ? edited.doc : edited);
      setFull(isTooMuch);
      return !isTooMuch && builder.change(() => edited, mark);
    },
  };
}

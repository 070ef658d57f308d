/*
 * Reads the active element from the builder's draft and, if it is a stack, returns it with
 * functions bound to that builder. An edit carries out any Edit, patch wraps plain properties in
 * patchElements first, and tryOut does the same for a trial.
 */
import type { StackElement } from '#common/document/format/elements.ts';
import type { Patch } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { activeElement, patchElements } from '../../doc/elements.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';

/** The selected stack, and what changes it; null when it is something else. */
export function useStack() {
  const builder = useBuilder();
  const stack = useGraphic((draft, { selection }) => activeElement(draft, selection));
  // Covers both no active element and one of another type; after it the element's type is narrowed
  // to a stack.
  if (stack?.type !== 'stack') return null;
  return {
    stack,
    edit: (edit: Edit, mark?: string) => void builder.change(edit, mark),
    patch: (patch: Patch<StackElement>, mark?: string) => void builder.change(patchElements(patch), mark),
    // Null is passed through unwrapped, so a caller can end a trial with it.
    tryOut: (patch: Patch<StackElement> | null) => builder.tryOut(patch && patchElements(patch)),
  };
}

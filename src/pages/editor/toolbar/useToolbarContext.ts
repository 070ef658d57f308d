/*
 * Gathers the builder, draft, selection, brand kit, fonts and translation into the one object that
 * tool makers such as ruleItems receive.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useFonts } from '../brand/useFonts.ts';
import { selectionKind } from '../doc/selectionKind.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { useBrandKit } from '../look/brandKit.ts';
import type { ToolbarContext } from './items.ts';

/** What the tools of the selection are made from. */
export function useToolbarContext(): ToolbarContext {
  const { elements, inRow } = useSelected();
  // `element` is the last of the selected ones, or undefined when nothing is selected; `kind` is
  // worked out from the whole selection.
  return {
    builder: useBuilder(),
    draft: useGraphic((draft) => draft),
    kind: useGraphic((draft, { selection }) => selectionKind(draft, selection)),
    element: elements.at(-1),
    inRow,
    look: useBrandKit(),
    fonts: useFonts().options,
    t: useTranslate(),
  };
}

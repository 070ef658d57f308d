/*
 * Reads and writes the declarations that the look holds for one picked part and for its ':even'
 * twin. Both are looked up with partsOf, while what the page really draws is measured from the
 * page itself. Changes go as patches through setParts to the look editor, either as edits or as
 * something to try out on a draft.
 */
import { useEffect, useState } from 'react';
import { isPageKey } from '#common/domain/overlays/lookup.ts';
import type { Declarations } from '../../../core/theme/cssRules.ts';
import type { SceneStyles } from '../../../core/theme/mergedSceneStyles.ts';
import { setParts } from '../../look/edits.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import type { SlotPick } from '../../preview/sheet/PartPicker.tsx';
import type { CustomTheme } from '../../state/look.ts';
import { measurePart } from '../../style/parts/measurePart.ts';
import { clearedPatch, type PartPatch, type PartStyle } from '../../style/parts/partStyle.ts';

/**
 * One shared object, so that a part without declarations gives the same reference on each read and
 * doesn't set off the measuring effect again.
 */
const none: Declarations = {};

/** What the look says about the parts of an overlay. */
export function partsOf(look: CustomTheme, overlayKey: string): Readonly<Record<string, Declarations>> {
  const styles: SceneStyles | undefined = isPageKey(overlayKey) ? look.pageStyles : look.sceneStyles;
  return styles?.[overlayKey] ?? {};
}

export function usePartStyle({ overlayKey, slot, root }: SlotPick): PartStyle & { reset: () => void } {
  const editor = useLookEditor();
  const evenId = `${slot.id}:even`;
  const declared = useLook((look) => partsOf(look, overlayKey)[slot.id] ?? none);
  const even = useLook((look) => partsOf(look, overlayKey)[evenId] ?? none);
  const base = useLook((look) => look.base);
  const [drawn, setDrawn] = useState<Declarations>(none);
  useEffect(() => {
    // The picture follows the look with its next frame.
    const frame = requestAnimationFrame(() => setDrawn(measurePart(root, slot.selector)));
    // A frame that still waits is dropped, so that it can't measure the former part after another
    // was picked.
    return () => cancelAnimationFrame(frame);
  }, [root, slot, declared, base]);

  // The mark is joined with overlay and part, so the same mark on two parts gives two different
  // keys. Without a mark none is passed on.
  const write = (id: string) => (patch: PartPatch, mark?: string) =>
    editor.edit(setParts(overlayKey, { [id]: patch }), mark && `part:${overlayKey}:${id}:${mark}`);
  return {
    declared,
    even,
    drawn,
    set: write(slot.id),
    setEven: write(evenId),
    tryOut: (patch, isEven) =>
      editor.tryOut(
        patch &&
          ((draft) => ({
            ...draft,
            look: setParts(overlayKey, { [isEven ? evenId : slot.id]: patch })(draft.look),
          })),
      ),
    // Part and twin are cleared in a single edit.
    reset: () =>
      editor.edit(setParts(overlayKey, { [slot.id]: clearedPatch(declared), [evenId]: clearedPatch(even) })),
  };
}

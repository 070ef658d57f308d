import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../../doc/edit.ts';
import { changeElements } from '../../doc/elements.ts';
import { type MotionRecipe, type MotionSpeed, motionRecipe } from '../../doc/motionRecipe.ts';

/** The selected layers, or all of the graphic, come in together. Locked ones keep their movements. */
export const applyRecipe =
  (recipe: MotionRecipe, speed: MotionSpeed, isGentle: boolean): Edit =>
  (doc, selection) => {
    const isWhole = selection.ids.length === 0;
    let index = 0;
    return changeElements(doc, isWhole ? { ids: doc.elements.map(({ id }) => id) } : selection, (element) =>
      element.locked
        ? element
        : patched(element, { emphasis: undefined, ...motionRecipe(recipe, speed, isGentle, index++) }),
    );
  };

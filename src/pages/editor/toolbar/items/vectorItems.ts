// Drawings.
import { separateVector, vectorColours } from '../../doc/vectors.ts';
import { cssOf } from '../generalItems.ts';
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // Both panels share one module, so a second import costs no further loading.
  colours: () => import('./VectorPanels.tsx').then((m) => m.VectorColoursPanel),
  line: () => import('./VectorPanels.tsx').then((m) => m.VectorLinePanel),
};

export const vectorItems = {
  vectorColours: toolOf(['vector'], 'vectorColours', (element, { look }) => {
    // The key shows the first colour as its swatch. With no colours `first` is undefined, and a
    // colour with `bind` has no fixed value to show; in both cases the spread adds nothing and the
    // key stands without a swatch.
    const [first] = vectorColours(element);
    return {
      ...opens('droplet', panels.colours),
      ...(first && !('bind' in first) && { swatch: cssOf({ look }, first) }),
    };
  }),
  vectorLine: toolOf(['vector'], 'vectorLine', opens('border-all', panels.line)),
  // There is something to separate from two paths on; a drawing with one path or none gets no key.
  separate: (at) =>
    at.element?.type === 'vector' && at.element.paths.length > 1
      ? {
          label: at.t('control.studio.toolbar.separate'),
          icon: 'stack-2',
          hasWords: true,
          // `separateVector` is given a function from a number to a name, so the new shapes are
          // named in the language of the page.
          run: () =>
            void at.builder.change(separateVector((n) => at.t('control.studio.vector.shapeN', { n }))),
        }
      : null,
} satisfies ToolbarItems;

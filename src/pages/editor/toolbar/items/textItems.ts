// How live values are written.
import { patchStyle } from '../../doc/elements.ts';
import { resolvedStyle } from '../../doc/place/textRoles.ts';
import { lettersPatch } from '../../doc/textStyles.ts';
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // Both panels live in one module, so opening the first one loads the code of the second as well.
  format: () => import('./TextPanels.tsx').then((m) => m.FormatPanel),
  ifEmpty: () => import('./TextPanels.tsx').then((m) => m.EmptyPanel),
};

export const textItems = {
  format: toolOf(['dataText'], 'format', opens('database', panels.format)),
  ifEmpty: toolOf(['dataText'], 'ifEmpty', opens('circle-dashed', panels.ifEmpty)),
  // Written without `toolOf`, as it takes an element of whatever type; where it is offered is left
  // to the toolbar's layout.
  steadyNumbers: ({ builder, element, look, t }) => {
    if (!element) return null;
    const { style = {} } = element;
    // Asks the resolved style, so even digits that come from a text style of the look press the
    // key, too.
    const pressed = resolvedStyle(style, look.textStyles).numerals === 'tabular';
    // A pressed key asks for undefined rather than another kind of numerals, which takes the
    // element's own wish away.
    const patch = lettersPatch(style, { numerals: pressed ? undefined : 'tabular' });
    return {
      label: t('control.studio.toolbar.steadyNumbers'),
      icon: 'figures-steady',
      pressed,
      run: () => void builder.change(patchStyle(patch)),
    };
  },
} satisfies ToolbarItems;

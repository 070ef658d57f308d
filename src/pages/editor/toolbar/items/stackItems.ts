// Layers that lay themselves out, and panels that become such.
import { GapField, PaddingField } from '../../appearance/stacks/StackFields.tsx';
import { growsWithText, setGrowsWithText, turnStack } from '../../doc/stacks/stackEdits.ts';
import { wrapPanelContents } from '../../doc/stacks/wrapInStack.ts';
import type { MakeItem, ToolbarItem, ToolbarItems } from '../items.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // `ofStack` puts this loader into the item unchanged, so the toolbar gets the same function for
  // one stack as for the next.
  stackAlign: () => import('./StackAlignPanel.tsx').then((m) => m.StackAlignPanel),
  items: () => import('../../appearance/stacks/StackLayers.tsx').then((m) => m.StackLayers),
  anchor: () => import('../../appearance/stacks/StackAnchor.tsx').then((m) => m.StackAnchor),
};

/**
 * Does for stacks what `toolOf` does for other elements, but with a fixed item that can't look at
 * the element. The label comes from the id, and `Omit` keeps an item from bringing its own.
 * Without a selected element, or with one of another type, there is no tool.
 */
const ofStack =
  (id: string, item: Omit<ToolbarItem, 'label'>): MakeItem =>
  ({ element, t }) =>
    element?.type === 'stack' ? { label: t(`control.studio.toolbar.${id}`), ...item } : null;

export const stackItems = {
  // One key with two tasks. On a panel it is a plain action that wraps the contents; on a stack it
  // is a switch, so `pressed` is given there alone.
  growsWithText: ({ builder, element, t }) => {
    const label = t('control.studio.toolbar.growsWithText');
    if (element?.type === 'panel')
      return {
        label,
        icon: 'typography',
        hasWords: true,
        // `void` drops what `change` returns, so that `run` gives nothing back.
        run: () => void builder.change(wrapPanelContents),
      };
    if (element?.type !== 'stack') return null;
    const pressed = growsWithText(element);
    return {
      label,
      icon: 'typography',
      pressed,
      // The new state is the opposite of the one read when the item was made: a pressed key sends
      // false, an unpressed one true.
      run: () => void builder.change(setGrowsWithText(!pressed)),
    };
  },
  direction: ({ builder, element, t }) => {
    if (element?.type !== 'stack') return null;
    // The label names the present direction: 'row' gives `directionRow`, anything else
    // `directionColumn`. Pressing the key hands over to `turnStack`, which needs no target
    // direction from here.
    const isRow = element.direction === 'row';
    return {
      label: t(`control.studio.toolbar.direction${isRow ? 'Row' : 'Column'}`),
      icon: isRow ? 'layout-distribute-vertical' : 'layout-distribute-horizontal',
      run: () => void builder.change(turnStack),
    };
  },
  gap: ofStack('gap', { icon: 'spacing-horizontal', Field: GapField }),
  padding: ofStack('padding', { icon: 'box-padding', Field: PaddingField }),
  stackAlign: ofStack('stackAlign', { icon: 'align-center', hasWords: true, panel: panels.stackAlign }),
  items: ofStack('items', { icon: 'stack-2', hasWords: true, panel: panels.items }),
  anchor: ofStack('anchor', { icon: 'arrows-move', hasWords: true, panel: panels.anchor }),
} satisfies ToolbarItems;

// What the selection does by itself while something is so in the race.
import { canvasOffAir } from '#common/document/format/canvas.ts';
import { hasAltRows, setAltRows } from '../rules/altRows.ts';
import type { ToolbarItems } from './items.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const rulesPanel = () => import('../rules/RulesPanel.tsx').then((m) => m.RulesPanel);
const showWhenPanel = () => import('./items/GraphicShowWhen.tsx').then((m) => m.GraphicShowWhen);

export const ruleItems = {
  rules: ({ element, t }) =>
    element
      ? {
          label: t('control.studio.toolbar.rules'),
          icon: 'git-branch',
          hasWords: true,
          pressed: (element.states ?? []).length > 0,
          panel: rulesPanel,
        }
      : null,
  showWhen: ({ draft, t }) =>
    canvasOffAir(draft)
      ? null
      : {
          label: t('control.studio.toolbar.showWhen'),
          icon: 'git-branch',
          hasWords: true,
          panel: showWhenPanel,
        },
  altRows: ({ builder, element, look, t }) => {
    if (element?.type !== 'repeater') return null;
    const isOn = hasAltRows(element);
    return {
      label: t('control.studio.toolbar.altRows'),
      icon: 'list-details',
      hasWords: true,
      pressed: isOn,
      run: () =>
        void builder.change((doc) => {
          const next = setAltRows(doc, element.id, !isOn, look.colours);
          return next === doc ? { refused: 'control.studio.toolbar.altRowsCannot' } : next;
        }),
    };
  },
} satisfies ToolbarItems;

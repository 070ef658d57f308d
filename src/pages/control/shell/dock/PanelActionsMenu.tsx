/*
 * Makes the menu of one group, whose entries act on the panel in front: float it, give it a window
 * of its own, stack it onto another group or close it. The entries depend on the moment: popping
 * out needs a bridge that offers it, and stacking needs panels outside this group.
 */
import type { DockviewApi, IDockviewPanel } from 'dockview-react';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { MenuButton, type MenuItem } from '../../../core/ui/Menu.tsx';
import { tellWindow } from '../../../core/ui/tellWindow.ts';
import { getDockPanel } from '../../registry.ts';
import '../shellTexts.ts';

/** In px, at most. */
const floatSize = { width: 560, height: 400 };

interface Props {
  containerApi: DockviewApi;
  activePanel: IDockviewPanel | undefined;
  /** Those of the menu's group. */
  panels: readonly IDockviewPanel[];
}

/** What can be done with the panel in front of a group. */
export function PanelActionsMenu({ containerApi, activePanel, panels }: Props) {
  const t = useTranslate();
  // Stands below the hook, because hooks must run in the same order on every render.
  if (!activePanel) return null;
  const titleOf = ({ id, title }: IDockviewPanel) => {
    const panel = getDockPanel(id);
    return panel ? t(panel.titleKey) : (title ?? id);
  };
  const { popOutPanel } = getBridge();
  // Panels of the own group are left out, as they are stacked already. Another group with three
  // panels gives three entries, which all lead to that group.
  const others = containerApi.panels.filter((panel) => !panels.includes(panel));
  const items: MenuItem[] = [
    {
      label: t('control.dpa.float'),
      icon: 'app-window',
      onSelect: () => {
        // The floating window is no larger than the group was: one of 900 by 300 gives 560 by 300.
        const { width, height } = activePanel.group;
        containerApi.addFloatingGroup(activePanel, {
          width: Math.min(width, floatSize.width),
          height: Math.min(height, floatSize.height),
        });
      },
    },
    ...(popOutPanel
      ? [
          {
            label: t('control.dpa.popOut'),
            icon: 'external-link',
            onSelect: () =>
              void tellWindow(popOutPanel(activePanel.id, titleOf(activePanel)), t).then((isOpen) => {
                // Only a window that did open takes the panel out of the dock; otherwise it stays
                // where it is.
                if (isOpen) activePanel.api.close();
              }),
          } as const,
        ]
      : []),
    ...(others.length > 0 ? [{ heading: t('control.dpa.stackOnto') }] : []),
    ...others.map((panel) => ({
      label: titleOf(panel),
      icon: getDockPanel(panel.id)?.icon,
      onSelect: () => activePanel.api.moveTo({ group: panel.group }),
    })),
    'rule',
    { label: t('control.dpa.close'), icon: 'x', warn: true, onSelect: () => activePanel.api.close() },
  ];
  return (
    <span className="qor-dock-actions">
      <MenuButton
        kind="quiet"
        size="s"
        label={t('control.dpa.menuAria')}
        title={t('control.dpa.btnTitle')}
        aria-label={t('control.dpa.btnAria')}
        items={items}
      />
    </span>
  );
}

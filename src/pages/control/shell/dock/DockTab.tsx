import type { IDockviewPanelHeaderProps } from 'dockview-react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { getDockPanel } from '../../registry.ts';

/** Closing stands in the group's menu, out of the way of quick hands. */
export function DockTab({ api }: IDockviewPanelHeaderProps) {
  const t = useTranslate();
  const panel = getDockPanel(api.id);
  if (!panel) return null;
  const title = t(panel.titleKey);
  return (
    <div className="qor-tab" title={title}>
      <Icon name={panel.icon} />
      <span>{title}</span>
    </div>
  );
}

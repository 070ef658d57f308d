import type { IDockviewPanelHeaderProps } from 'dockview-react';
import { useEffect, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { getDockPanel } from '../../registry.ts';

/** Closing stands in the group's menu, out of the way of quick hands. */
export function DockTab({ api }: IDockviewPanelHeaderProps) {
  const t = useTranslate();
  const tab = useRef<HTMLDivElement>(null);
  useEffect(() => keepInSight(tab.current), []);
  const panel = getDockPanel(api.id);
  const title = panel ? t(panel.titleKey) : '';
  // The widget's own words for screen readers keep the language that the panel was opened in.
  useEffect(() => api.setTitle(title), [api, title]);
  if (!panel) return null;
  return (
    <div ref={tab} className="qor-tab" title={title}>
      <Icon name={panel.icon} />
      <span>{title}</span>
    </div>
  );
}

/** A row of tabs that was hidden forgets how far it was scrolled, and one that shrinks cuts the name of the open panel. */
function keepInSight(tab: HTMLElement | null): (() => void) | undefined {
  const row = tab?.closest('.dv-tabs-container');
  if (!tab || !row) return undefined;
  const size = new ResizeObserver(() => {
    const open = tab.closest('.dv-active-tab')?.getBoundingClientRect();
    if (!open) return;
    // Only the row: on a phone the whole dock can be scrolled, too.
    const { left, right } = row.getBoundingClientRect();
    row.scrollLeft += Math.min(open.left - left, Math.max(0, open.right - right));
  });
  size.observe(row);
  // It grows when its panel opens.
  size.observe(tab);
  return () => size.disconnect();
}

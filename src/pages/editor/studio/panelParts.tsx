// Several subjects fill one panel, and none of them knows the others.
import type { ComponentType } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';
import type { LoadPanel, PanelProps } from './panels.ts';

/** One below the other. */
export function stacked(...parts: readonly LoadPanel[]): LoadPanel {
  function StackedPanel(props: PanelProps) {
    return parts.map((load, index) => {
      const Part = lazyPage(load);
      return <Part key={index} {...props} />;
    });
  }
  return () => Promise.resolve<ComponentType<PanelProps>>(StackedPanel);
}

/** One on each tab. */
export function onTabs(parts: Readonly<Record<string, LoadPanel>>): LoadPanel {
  function TabbedPanel(props: PanelProps) {
    const load = parts[props.tab ?? ''];
    if (!load) return null;
    const Part = lazyPage(load);
    return <Part key={props.tab} {...props} />;
  }
  return () => Promise.resolve<ComponentType<PanelProps>>(TabbedPanel);
}

/*
 * Makes a settings section out of a panel in the registry. The panel is looked up when the section
 * renders, not when it is made; an id without a panel shows nothing.
 */
import type { ComponentType } from 'react';
import type { PanelId } from '#common/domain/control/panels.ts';
import { getDockPanel } from '../../control/registry.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';

/** A section that shows a panel of the control window. */
export function panelSection(id: PanelId): ComponentType {
  return function PanelSection() {
    const panel = getDockPanel(id);
    if (!panel) return null;
    const Panel = lazyPage(panel.load);
    return (
      <div className="set-section set-section--wide">
        <div className="set-embed">
          <Panel />
        </div>
      </div>
    );
  };
}

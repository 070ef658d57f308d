import { ViewBoundary } from '../../control/shell/PanelView.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';
import type { InspectorSection } from './sections.ts';

/** Sections of settings, one below the other. When one fails, the others go on. */
export function InspectorSections({ sections }: { sections: readonly InspectorSection[] }) {
  return sections.map(({ id, load }) => {
    const Section = lazyPage(load);
    return (
      <ViewBoundary key={id} name={`studio.settings.${id}`}>
        <Section />
      </ViewBoundary>
    );
  });
}

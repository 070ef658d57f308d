import { ViewBoundary, ViewWaiting } from '../../../control/shell/PanelView.tsx';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { sectionBodies } from '../sectionBodies.ts';
import type { StudioSectionId } from '../studioSections.ts';

/** A section that fails leaves the rest of the studio alone. */
export function SectionBody({ id }: { id: StudioSectionId }) {
  const load = sectionBodies[id];
  if (!load) return null;
  const Body = lazyPage(load, ViewWaiting);
  return (
    <ViewBoundary key={id} name={`jask.${id}`}>
      <Body />
    </ViewBoundary>
  );
}

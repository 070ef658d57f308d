import { ViewBoundary } from '../../../control/shell/PanelView.tsx';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { Loading } from '../../../core/ui/Empty.tsx';
import { sectionBodies } from '../sectionBodies.ts';
import type { StudioSectionId } from '../studioSections.ts';

/** A section that fails leaves the rest of the studio alone. */
export function SectionBody({ id }: { id: StudioSectionId }) {
  const load = sectionBodies[id];
  if (!load) return null;
  const Body = lazyPage(load, Loading);
  return (
    <ViewBoundary key={id} name={`jask.${id}`}>
      <Body />
    </ViewBoundary>
  );
}

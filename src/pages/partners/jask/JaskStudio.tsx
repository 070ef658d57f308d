import { useState } from 'react';
import type { SectionPageProps } from '../../control/sectionPages.ts';
import { keep, kept } from '../../core/ui/useKeptState.ts';
import { hasSection } from './sectionBodies.ts';
import { Studio } from './shell/Studio.tsx';
import type { StudioSectionId } from './studioSections.ts';

/** Where the operator was last: during a show he goes back and forth between the studio and the live desk. */
const PLACE = 'jask.section';

/** From the league to the last graphic of the race, for broadcasts in the look that it is made for. */
export function JaskStudio({ sectionFocus }: SectionPageProps) {
  const [section, setSection] = useState<StudioSectionId>(() =>
    hasSection(sectionFocus?.section) ? sectionFocus.section : kept(PLACE, 'league'),
  );
  const [lastFocus, setLastFocus] = useState(sectionFocus);
  const open = (next: StudioSectionId) => {
    keep(PLACE, next);
    setSection(next);
  };
  if (sectionFocus !== lastFocus) {
    setLastFocus(sectionFocus);
    if (hasSection(sectionFocus?.section)) open(sectionFocus.section);
  }
  return <Studio view="studio" section={section} onOpen={open} />;
}

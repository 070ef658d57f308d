import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStudio } from '../StudioContext.ts';
import { SectionLink } from '../shell/SectionLink.tsx';
import type { StudioSectionId } from '../studioSections.ts';
import './sectionTexts.ts';

interface Props {
  /** What stands there: a sentence that ends with the section's name. */
  textKey: string;
  section: StudioSectionId;
}

/** Leads to what belongs to this and stands in another section. */
export function Elsewhere({ textKey, section }: Props) {
  const t = useTranslate();
  const { has } = useStudio();
  if (!has(section)) return null;
  return (
    <p className="jask-small">
      {t(textKey)} <SectionLink section={section} textKey={`control.jask.section.${section}`} />
    </p>
  );
}

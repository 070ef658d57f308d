import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStudio } from '../StudioContext.ts';
import type { StudioSectionId } from '../studioSections.ts';

interface Props {
  section: StudioSectionId;
  textKey: string;
}

/** The way to another section of the studio, in a sentence or at the end of a line. */
export function SectionLink({ section, textKey }: Props) {
  const t = useTranslate();
  const { open, has } = useStudio();
  if (!has(section)) return null;
  return (
    <button type="button" className="jask-link" onClick={() => open(section)}>
      {t(textKey)}
    </button>
  );
}

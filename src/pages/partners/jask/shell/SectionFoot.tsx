/*
 * Leads from a section to the one before and the one after it within its group. Groups are not
 * joined, except that the end of 'pre' offers the first race section instead of a next one.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useStudio } from '../StudioContext.ts';
import { groupOf, sectionsOf } from '../sectionBodies.ts';
import type { StudioSectionId } from '../studioSections.ts';

/** The way to the neighbours. The last step before the show leads to the race. */
export function SectionFoot({ section }: { section: StudioSectionId }) {
  const t = useTranslate();
  const { open } = useStudio();
  const group = groupOf(section);
  const sections = sectionsOf(group);
  const at = sections.indexOf(section);
  // Past either end the index finds nothing, and that button is left out: the first section has
  // `sections[-1]`, which is undefined.
  const [before, next] = [sections[at - 1], sections[at + 1]];
  // Stays undefined if the race group is empty, so no button leads nowhere.
  const race = next === undefined && group === 'pre' ? sectionsOf('race')[0] : undefined;
  const name = (id: StudioSectionId) => t(`control.jask.section.${id}`);
  return (
    <footer className="jask-foot">
      <span>
        {before && (
          <Button kind="quiet" onClick={() => open(before)}>
            ← {name(before)}
          </Button>
        )}
      </span>
      <span>{t(`control.jask.foot.${group}`)}</span>
      <span>
        {next && (
          <Button kind="primary" onClick={() => open(next)}>
            {t('control.jask.next', { name: name(next) })} →
          </Button>
        )}
        {race && (
          <Button kind="primary" onClick={() => open(race)}>
            {t('control.jask.goRace')} →
          </Button>
        )}
      </span>
    </footer>
  );
}

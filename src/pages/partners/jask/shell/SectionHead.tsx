/*
 * Heads a section with its group, name and summary, and with a button that opens it alone where
 * windows can be popped out. Only the 'pre' group is a sequence, so only there the small line
 * counts steps.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { groupOf, sectionsOf } from '../sectionBodies.ts';
import type { StudioSectionId } from '../studioSections.ts';
import { useOwnWindow } from './useOwnWindow.ts';

/** What the section is for, and how far it is from the start. */
export function SectionHead({ section }: { section: StudioSectionId }) {
  const t = useTranslate();
  const openWindow = useOwnWindow();
  const id = groupOf(section);
  const group = t(`control.jask.group.${id}`);
  // indexOf counts from zero, hence the + 1 below: the third of eight sections reads as step 3 of
  // 8.
  const steps = sectionsOf(id);
  const name = t(`control.jask.section.${section}`);
  return (
    <header className="jask-head">
      <small>
        {id === 'pre'
          ? t('control.jask.crumb.step', { group, n: steps.indexOf(section) + 1, total: steps.length })
          : group}
      </small>
      <h2>{name}</h2>
      <p>{t(`control.jask.section.${section}.sum`)}</p>
      {openWindow && (
        <Button
          kind="quiet"
          icon="external-link"
          label={t('control.jask.popout.section', { name })}
          onClick={() => openWindow(section)}
        />
      )}
    </header>
  );
}

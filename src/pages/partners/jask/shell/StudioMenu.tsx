/*
 * Lists the sections by group, marks how ready each is and opens the one that is clicked. The
 * readiness comes from useSectionReadiness, based on the set-ups in the studio context, and both
 * the marks and the count in the heading of 'pre' are read from it. The heading of 'race' can open
 * the deck in its own window.
 */
import { useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { type SectionStatus, useSectionReadiness } from '../readiness/useSectionReadiness.ts';
import { useStudio } from '../StudioContext.ts';
import { sectionsOf, studioGroupIds } from '../sectionBodies.ts';
import type { StudioSectionId } from '../studioSections.ts';
import { useOwnWindow } from './useOwnWindow.ts';

/** All sections, with a mark at those that can be ready. */
export function StudioMenu({ section }: { section: StudioSectionId }) {
  const t = useTranslate();
  const { setups, open } = useStudio();
  const openWindow = useOwnWindow();
  // The wider type lets any section id be looked up; one without a status gives undefined, and
  // Mark then draws an empty sign.
  const statuses: Readonly<Partial<Record<StudioSectionId, SectionStatus>>> = useSectionReadiness(setups);
  const menu = useRef<HTMLElement>(null);
  const keys = useArrowKeys(menu, 'column');
  return (
    <nav ref={menu} className="jask-menu" aria-label={t('control.jask.menuAria')} data-region {...keys}>
      {studioGroupIds.map((group, index) => {
        // An empty group is left out, but the others keep their numbers, as these come from the
        // place in studioGroupIds.
        const sections = sectionsOf(group);
        if (sections.length === 0) return null;
        // Sections without a status don't count towards the total. Of eight sections where five
        // have a status and three are 'ready', the heading tells 3 of 5.
        const counted = sections.filter((id) => statuses[id]);
        const n = counted.filter((id) => statuses[id] === 'ready').length;
        return (
          <section key={group} aria-label={t(`control.jask.group.${group}`)}>
            <h2 title={t(`control.jask.group.${group}.title`)}>
              <b>{index + 1}</b>
              {t(`control.jask.group.${group}`)}
              {group === 'pre' && <span>{t('control.jask.group.ready', { n, total: counted.length })}</span>}
              {group === 'race' && openWindow && (
                <Button
                  kind="quiet"
                  size="s"
                  icon="external-link"
                  label={t('control.jask.popout.race')}
                  onClick={() => openWindow('deck')}
                />
              )}
            </h2>
            {sections.map((id) => (
              <button
                key={id}
                type="button"
                className={id === section ? 'on' : ''}
                aria-current={id === section ? 'page' : undefined}
                onClick={() => open(id)}
              >
                <Mark status={statuses[id]} />
                <span className="ui-cut">{t(`control.jask.section.${id}`)}</span>
              </button>
            ))}
          </section>
        );
      })}
    </nav>
  );
}

/**
 * Has to hold an entry for each status, since Mark reads the sign and the text from it without a
 * fallback.
 */
const marks = {
  ready: { sign: '✓', textKey: 'control.jask.status.ready' },
  check: { sign: '!', textKey: 'control.jask.status.warning' },
  fix: { sign: '×', textKey: 'control.jask.status.problem' },
} as const;

/**
 * The sign alone says little to a screen reader, so the element takes the role of an image and the
 * status text as its label. Without a status the blank element still stands before the name.
 */
function Mark({ status }: { status: SectionStatus | undefined }) {
  const t = useTranslate();
  if (!status) return <i className="jask-sign" />;
  const { sign, textKey } = marks[status];
  return (
    <i className={`jask-sign ${status}`} role="img" aria-label={t(textKey)} title={t(textKey)}>
      {sign}
    </i>
  );
}

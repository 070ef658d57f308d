/*
 * Lays out all race sections side by side, each under its own heading. The list comes from
 * sectionsOf, so the deck follows that order, and SectionBody loads each body behind its own
 * boundary.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { sectionsOf } from '../sectionBodies.ts';
import { SectionBody } from './SectionBody.tsx';

/** Everything for the race at once, for a second display. */
export function Deck() {
  const t = useTranslate();
  return (
    <div className="jask-deck" data-region>
      <p role="note">{t('control.jask.foot.race')}</p>
      <div className="jask-deck-columns">
        {sectionsOf('race').map((id) => (
          <section key={id} aria-label={t(`control.jask.section.${id}`)}>
            <h2>{t(`control.jask.section.${id}`)}</h2>
            <SectionBody id={id} />
          </section>
        ))}
      </div>
    </div>
  );
}

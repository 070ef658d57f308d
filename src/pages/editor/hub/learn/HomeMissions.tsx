/*
 * Puts the list of missions under a heading on the first page and connects its cards to starting a
 * mission or the tour of the home. Both starts are asynchronous and are not waited for.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { startMission } from '../../guides/missions/startMission.ts';
import { startHubTour } from '../../guides/tour/hubTour.ts';
import { SectionHead } from '../SectionHead.tsx';
import { LearnList } from './LearnList.tsx';

/** The missions on the first page. */
export function HomeMissions() {
  const t = useTranslate();
  return (
    <section>
      <SectionHead title={t('control.studio.home.learn')} />
      <p className="ln-hint">{t('control.studio.home.learn.sub')}</p>
      <LearnList onStart={(id) => void startMission(id)} onTour={() => void startHubTour()} />
    </section>
  );
}

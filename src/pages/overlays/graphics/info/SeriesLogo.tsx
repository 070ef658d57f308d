/*
 * Turns the series id of the live session into a logo and draws it in a card, or draws nothing
 * when there is none.
 */
import './lists.css';
import './infoTexts.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSeriesLogo } from '../../../core/logos/useSeriesLogo.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Picture } from '../../kit/Picture.tsx';

/** The logo of the series that is raced, where the simulator has one. */
export function SeriesLogo() {
  useSceneClass();
  const t = useTranslate();
  // Without a session the id is 0, as the hook has to be called on each render.
  const logo = useSeriesLogo(useTopic('session', ({ seriesId }) => seriesId) ?? 0);
  if (!logo) return null;
  return (
    <div className="air-card air-solid il-logo" data-slot="card">
      <Picture sources={[logo]} alt={t('overlay.seriesLogo.alt')} data-slot="logo" />
    </div>
  );
}

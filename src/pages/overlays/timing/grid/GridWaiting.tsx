import { useTranslate } from '../../../core/texts/useTranslate.ts';
import './grid.css';
import './gridTexts.ts';
import type { GridFeed } from './useGridFeed.ts';

/** Tells the operator why the grid that they have switched on doesn't show. */
export function GridWaiting({ feed, count }: { feed: Pick<GridFeed, 'active'>; count: number }) {
  const t = useTranslate();
  return feed.active && count === 0 && <p className="gs-waiting">{t('overlay.waiting.telemetry')}</p>;
}

/*
 * Takes one view from useResultsView and hands it to a theme's own board, the cards or the classic
 * list. The view and the report of being shown are kept up on every render, also while nothing is
 * drawn.
 */
import { AnimatePresence } from 'motion/react';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { resultsLooks } from './contracts.ts';
import { ResultsCards } from './ResultsCards.tsx';
import { ResultsClassic } from './ResultsClassic.tsx';
import { useResultsView } from './useResultsView.ts';

/** Who finished where, over the whole picture. */
export function Results() {
  useSceneClass('results-scene');
  const view = useResultsView();
  const look = resultsLooks[useOverlayThemeId('results')];
  const inCards = useSceneValue((config) => config.results.style === 'cards');
  useReportShowing('results', view.visible);
  const Style = inCards ? ResultsCards : ResultsClassic;
  const Board = look && !view.byBest ? lazyPage(look) : Style;
  // AnimatePresence stays mounted while its child comes and goes, because a leaving board could
  // play no exit animation otherwise.
  return <AnimatePresence>{view.visible && <Board key="board" view={view} />}</AnimatePresence>;
}

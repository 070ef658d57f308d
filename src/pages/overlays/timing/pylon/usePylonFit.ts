import { type RefObject, use, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { isQualifyingArmed } from '#common/domain/scene/showcallerRules.ts';
import { useFootOrder } from '../../../core/frame/covers.tsx';
import { LayoutOffsetContext } from '../../../core/frame/frameContexts.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { sourceKind } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { PYLON_ROW_STEP_PX } from '../tower/lookConstants.ts';
import { fitPylonTower, type PylonFit } from './fitPylonTower.ts';

const STAGE_PX = 1080;
/** Of the picture, free of graphics. */
const MARGIN_PX = 48;
/** Where towers begin in their frame. */
const TOP_PX = 64.34;
/** The hot-lap cards at the foot of the picture and the gap above them: they take the place of whatever they touch. */
const HOT_LAPS_PX = 240;
/** To what stands below. */
const GAP_PX = 10;

interface Options {
  /** Rows that results leave free for a while. */
  shortRows: number;
  /** Rows that may make room for a card in the dock. */
  maxTrim: number;
}

/** Measures the tower and its dock, and fits both into their place. */
export function usePylonFit({ shortRows, maxTrim }: Options): PylonFit & {
  towerRef: RefObject<HTMLDivElement | null>;
} {
  const towerRef = useRef<HTMLDivElement>(null);
  const budget = useHeightBudget();
  const [fit, setFit] = useState<PylonFit>({ scale: 1, trim: 0 });

  const measure = useEffectEvent(() => {
    const tower = towerRef.current;
    const towerH = tower?.offsetHeight ?? 0;
    if (!tower || towerH <= 0) return;
    const dock = tower.querySelector<HTMLElement>(':scope > .pylon-dock');
    const hasCard = dock?.dataset.kind !== undefined && dock.offsetHeight > 0;
    const next = fitPylonTower({
      towerH,
      missingRows: Math.max(shortRows, fit.trim),
      trim: fit.trim,
      maxTrim,
      rowStep: PYLON_ROW_STEP_PX,
      dockMargin: dock ? Number.parseFloat(getComputedStyle(dock).marginTop) : 0,
      dockNatural: hasCard ? dock.offsetHeight : null,
      budget,
    });
    if (next.scale !== fit.scale || next.trim !== fit.trim) setFit(next);
  });

  // A card that comes or goes changes the size of the dock.
  useEffect(() => {
    const tower = towerRef.current;
    if (!tower) return;
    const sizes = new ResizeObserver(() => measure());
    const observe = () => {
      sizes.disconnect();
      sizes.observe(tower);
      const dock = tower.querySelector(':scope > .pylon-dock');
      if (dock) sizes.observe(dock);
    };
    const parts = new MutationObserver(observe);
    parts.observe(tower, { childList: true });
    observe();
    return () => {
      sizes.disconnect();
      parts.disconnect();
    };
  }, []);
  // Before anybody measures what it covers.
  useLayoutEffect(() => measure(), [budget, shortRows, maxTrim]);
  return { ...fit, towerRef };
}

/** In pixels of the frame: the operator's height, else that of the stage, but never past the end of the picture. */
function useHeightBudget(): number {
  const height = useSceneValue(({ layout }) => layout.leaderboard?.h);
  const { y, scaleY } = use(LayoutOffsetContext);
  const foot = Math.min(STAGE_PX - MARGIN_PX - useHotLapsHeight(), STAGE_PX * useFootOrder() - GAP_PX);
  return height ?? Math.max(1, Math.min(STAGE_PX, (foot - y) / scaleY - TOP_PX));
}

/** The same for the whole session: a tower that changed its size with each lap would catch the eye. */
function useHotLapsHeight(): number {
  const isQualifying = useTopic('session', ({ sessionKind }) => sessionKind === 'qualifying') ?? false;
  return useSceneValue((config) => {
    const { cardsSizePct } = config.showcaller.qualifying;
    const comes = isQualifying && isQualifyingArmed(config) && sourceKind() !== 'obs-overlay';
    return comes ? (HOT_LAPS_PX * cardsSizePct) / 100 : 0;
  });
}

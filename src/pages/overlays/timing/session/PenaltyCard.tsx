import equal from 'fast-deep-equal';
import { useState } from 'react';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { currentPenalty } from '#common/race/cardContent.ts';
import { useIsUp } from '../../../core/frame/covers.tsx';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { PenaltyStack } from './PenaltyStack.tsx';
import { type PenaltyItem, type PenaltyLookProps, penaltyLooks } from './penaltyLooks.ts';
import { usePenaltyEvents } from './usePenaltyEvents.ts';

/** The flags that race control has just shown to single cars, and the penalty that the operator calls up. */
export function PenaltyCard() {
  const forced = useForcedShow();
  const isOn = useSceneValue(({ popups }) => popups.penalty) && !forced;
  const { events, cue } = useOneCardEach(usePenaltyEvents(), useCuedPenalty(!forced));
  const hasCrawl = useHasCrawl();
  const look = penaltyLooks[useOverlayThemeId('penalty')];
  const Look = look ? lazyPage(look) : PenaltyStack;
  return (
    <Look
      isOn={isOn}
      announces={isOn && !hasCrawl}
      events={isOn ? events : noEvents}
      cue={cue}
      sample={forced ? samplePenalty : null}
    />
  );
}

const noEvents: readonly PenaltyItem[] = [];

/** Whether viewers read announcements there: on this page, or in a source of its own. */
function useHasCrawl(): boolean {
  const isHere = useIsUp('stewards');
  const isOn = useSceneValue((config) => isOverlayOn(config, 'stewards') && !config.layout.stewards?.hidden);
  const hasSource =
    useTopic('session', ({ obsSources }) => obsSources.overlays.includes('stewards')) ?? false;
  return isHere || (isOn && hasSource);
}

type Cards = Pick<PenaltyLookProps, 'events' | 'cue'>;

/** A penalty that is on air stays where it is when it is called up: it has one card, which enters once. */
function useOneCardEach(events: Cards['events'], cue: Cards['cue']): Cards {
  // Cars of two classes may have the same number.
  const isCued = ({ custId, carNumber, flag }: PenaltyItem) =>
    cue?.custId === custId && cue.carNumber === carNumber && cue.flag === flag;
  const [shown, setShown] = useState<{ readonly cue: number; readonly key: number } | null>(null);
  if (!cue) return { events, cue };
  const card = shown?.cue === cue.key ? shown : { cue: cue.key, key: events.find(isCued)?.key ?? cue.key };
  if (card !== shown) setShown(card);
  return { events: events.filter((event) => !isCued(event)), cue: { ...cue, key: card.key } };
}

const samplePenalty: PenaltyItem = {
  key: -1,
  flag: 'black',
  custId: 0,
  carNumber: '7',
  driverName: 'A. DRIVER',
  team: 'Sample Team',
};

function useCuedPenalty(enabled: boolean): PenaltyLookProps['cue'] {
  const { on, shot } = useFrameCue();
  const isCued = enabled && on;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx, Object.is, isCued);
  const penalties = useTopic('session', ({ raceControl }) => raceControl?.penalties, equal, isCued);
  const penalty = useTopic(
    'standings',
    ({ cars }) => currentPenalty(penalties, cars, focusedIdx),
    equal,
    isCued,
  );
  return penalty ? { ...penalty, key: -2 - Math.abs(penalty.id) - shot * 1_000_000 } : null;
}

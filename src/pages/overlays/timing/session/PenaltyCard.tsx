import equal from 'fast-deep-equal';
import { currentPenalty } from '#common/race/cueContent.ts';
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
  const events = usePenaltyEvents();
  const cue = useCuedPenalty(!forced);
  const look = penaltyLooks[useOverlayThemeId('penalty')];
  const Look = look ? lazyPage(look) : PenaltyStack;
  return (
    <Look isOn={isOn} events={isOn ? events : noEvents} cue={cue} sample={forced ? samplePenalty : null} />
  );
}

const noEvents: readonly PenaltyItem[] = [];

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

import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { BoardTakeover } from './BoardTakeover.tsx';
import { useQuietAfter } from './useQuietAfter.ts';
import { useMergedTakeoverCue } from './useTakeoverCues.ts';

/** Lets partners' takeovers play over the board that it stands in, if the operator wants them on any board. */
export function AnyBoardTakeover({ host = 'board' }: { host?: string }) {
  const isOn = useSceneValue((config) => config.boardTakeover.anyBoard);
  return isOn && <OnBoard host={host} />;
}

function OnBoard({ host }: { host: string }) {
  // The towers of this family mount takeovers themselves, with their wipes.
  const hasOwn = isPylonFamilyTheme(useOverlayThemeId('leaderboard')) && host === 'board';
  const flag = useTopic('liveData', (live) => live.flag);
  const quietUntilMs = useQuietAfter(flag, (now) => now !== undefined && now !== 'none');
  const cue = useMergedTakeoverCue(null);
  return !hasOwn && <BoardTakeover quietUntilMs={quietUntilMs} stateCue={cue} />;
}

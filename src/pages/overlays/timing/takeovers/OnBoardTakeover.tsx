import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { BoardTakeover } from './BoardTakeover.tsx';
import { useQuietAfter } from './useQuietAfter.ts';
import { useMergedTakeoverCue } from './useTakeoverCues.ts';

/** Plays partners' takeovers by their timer, and when the operator asks for one. */
export function OnBoardTakeover({ host }: { host: string }) {
  // The towers of this family mount takeovers themselves, with their wipes.
  const hasOwn = isPylonFamilyTheme(useOverlayThemeId('leaderboard')) && host === 'board';
  const flag = useTopic('liveData', (live) => live.flag);
  const quietUntilMs = useQuietAfter(flag, (now) => now !== undefined && now !== 'none');
  const cue = useMergedTakeoverCue(null);
  return !hasOwn && <BoardTakeover quietUntilMs={quietUntilMs} stateCue={cue} />;
}

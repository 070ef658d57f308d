import { use } from 'react';
import type { SimFlag } from '../../../../common/domain/enums.ts';
import { staysUnderTakeover } from '../../../../common/domain/scene/visibility.ts';
import { ShowingOverlaysContext } from '../../../core/lib/contexts/ShowingOverlaysContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { WipeCue, WipeState } from '../../program/pylon/flagSequence.ts';
import { BoardTakeover } from '../../program/takeover/BoardTakeover.tsx';
import { useQuietAfter } from '../../program/takeover/useQuietAfter.ts';
import { useMergedTakeoverCue, useTakeoverStateCue } from '../../program/takeover/useTakeoverCues.ts';

interface Props {
  flag: SimFlag;
  /** Something else covers the rows. */
  suppressed: boolean;
  onEchoPlay: (playId: number) => void;
  wipe?: WipeState | null;
  cue?: WipeCue | null;
}

/** Partners' takeovers over the rows of the tower; those that belong to a moment of the race follow its wipe. */
export function PylonTakeoverMount({ flag, suppressed, onEchoPlay, wipe = null, cue = null }: Props) {
  // The first flag of a session is no news.
  const quietUntilMs = useQuietAfter(flag, (_, before) => before !== 'none');
  const section = useSceneValue((config) => config.boardTakeover);
  const staysUp = useSceneValue((config) => staysUnderTakeover(config, 'leaderboard'));
  const hidden = use(ShowingOverlaysContext).active && !staysUp;
  const stateCue = useMergedTakeoverCue(
    useTakeoverStateCue(wipe, { section, flag, cue, quiet: false, hidden }),
  );
  return (
    <BoardTakeover
      suppressed={suppressed}
      quietUntilMs={quietUntilMs}
      stateCue={stateCue}
      onEchoPlay={onEchoPlay}
    />
  );
}

import { use, useState } from 'react';
import type { SimFlag } from '../../../../common/domain/enums.ts';
import { staysUnderTakeover } from '../../../../common/domain/scene/visibility.ts';
import { ShowingOverlaysContext } from '../../../core/lib/contexts/ShowingOverlaysContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { WipeCue, WipeState } from '../../program/pylon/flagSequence.ts';
import { BoardTakeover } from '../../program/takeover/BoardTakeover.tsx';
import { TAKEOVER_QUIET_MS } from '../../program/takeover/takeoverSchedule.ts';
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
  const quietUntilMs = useQuietAfterFlag(flag);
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

/** Wall clock, ms: so long viewers look at what the flag is about. The first flag of a session is no news. */
function useQuietAfterFlag(flag: SimFlag): number {
  const [seen, setSeen] = useState({ flag, untilMs: 0 });
  if (flag === seen.flag) return seen.untilMs;
  const untilMs = seen.flag === 'none' ? seen.untilMs : Date.now() + TAKEOVER_QUIET_MS;
  setSeen({ flag, untilMs });
  return untilMs;
}

import equal from 'fast-deep-equal';
import { use } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { unattendedTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import { staysUnderTakeover } from '#common/domain/scene/visibility.ts';
import { ShowingOverlaysContext } from '../../../core/frame/ShowingOverlaysContext.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { BoardTakeover } from '../takeovers/BoardTakeover.tsx';
import { useQuietAfter } from '../takeovers/useQuietAfter.ts';
import { useMergedTakeoverCue, useTakeoverStateCue } from '../takeovers/useTakeoverCues.ts';
import type { WipeCue, WipeState } from './wipes/flagSequence.ts';

interface Props {
  flag: SimFlag;
  /** Something else covers the rows. */
  suppressed: boolean;
  /** Viewers are to read the rows: nothing plays by itself. */
  quiet?: boolean;
  onEchoPlay: (playId: number) => void;
  wipe?: WipeState | null;
  cue?: WipeCue | null;
}

/** Partners' takeovers over the rows of the tower; those that belong to a moment of the race follow its wipe. */
export function PylonTakeoverMount({
  flag,
  suppressed,
  quiet = false,
  onEchoPlay,
  wipe = null,
  cue = null,
}: Props) {
  // The first flag of a session is no news.
  const quietUntilMs = useQuietAfter(flag, (_, before) => before !== 'none');
  const section = useSceneValue(unattendedTakeover, equal);
  const staysUp = useSceneValue((config) => staysUnderTakeover(config, 'leaderboard'));
  const hidden = use(ShowingOverlaysContext).active && !staysUp;
  const stateCue = useMergedTakeoverCue(useTakeoverStateCue(wipe, { section, flag, cue, quiet, hidden }));
  return (
    <BoardTakeover
      suppressed={suppressed}
      quietUntilMs={quiet ? Number.MAX_SAFE_INTEGER : quietUntilMs}
      stateCue={stateCue}
      onEchoPlay={onEchoPlay}
    />
  );
}

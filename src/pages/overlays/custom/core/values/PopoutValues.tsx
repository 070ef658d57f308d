/*
 * Gives the graphic inside it the statistic that the timing tower fires or holds, as derived
 * values. The tower's settings, its look and the fastest lap go into useTowerPopout; what comes
 * back passes through useDerived, which keeps the fields the graphic reads and lays them over
 * those known further up.
 */
import { useState } from 'react';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../../core/theme/useOverlayThemeId.ts';
import { fastestLapSec } from '../../../../logic/tower/popoutFire.ts';
import { popoutLook } from '../../../../logic/tower/towerLook.ts';
import { useTowerPopout } from '../../../../logic/tower/useTowerPopout.ts';
import { DerivedValuesContext } from '../../contexts.ts';
import type { SurroundingProps } from '../../surroundings.ts';
import { useDerived } from './useDerived.ts';

/** The statistic that pops out beside the timing tower, for graphics that go along with it. */
export function PopoutValues({ def, children }: SurroundingProps) {
  const { popout, roadStyle } = useSceneValue((config) => config.leaderboard);
  const { fired, fireSeq, held, heldExiting } = useTowerPopout({
    popout,
    look: popoutLook(useOverlayThemeId('leaderboard'), roadStyle),
    fastestSec: useTopic('liveData', fastestLapSec),
  });
  // It stays known after it has left the tower.
  const [last, setLast] = useState<PopoutStat | null>(fired);
  // Set while rendering, so React renders again at once; the comparison ends that. A null leaves
  // the last one in place.
  if (fired && fired !== last) setLast(fired);
  // A held statistic that is on its way out counts as gone already.
  const derived = useDerived(def, {
    popoutFiredStat: fired ?? last,
    popoutFireNonce: fireSeq,
    popoutHeldStat: heldExiting ? null : held,
  });
  return <DerivedValuesContext value={derived}>{children}</DerivedValuesContext>;
}

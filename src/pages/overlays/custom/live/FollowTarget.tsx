import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicLiveEntry } from '#common/domain/scene/customGraphicLive.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { FollowTargetContext } from '../contexts.ts';
import type { SurroundingProps } from '../surroundings.ts';
import { followedCar, followOf } from './follow.ts';

/** Tells a graphic which car the operator has it follow. */
export function FollowTarget({ def, children }: SurroundingProps) {
  const car = useSceneValue(({ customGraphicLive }) =>
    followedNumber(customGraphicLive?.[def.id], def.raceDay?.follow),
  );
  return <FollowTargetContext value={car}>{children}</FollowTargetContext>;
}

type Design = NonNullable<GraphicDoc['raceDay']>['follow'];

function followedNumber(live: GraphicLiveEntry | undefined, design: Design): string | null | undefined {
  return !live?.follow && design === 'none' ? null : followedCar(followOf(live));
}

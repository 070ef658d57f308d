/*
 * Works out the car to follow from the operator's live entry and the graphic's own design, and
 * hands it to the children by context. The value has three cases: an object with a car number,
 * null for no car, and undefined for the focused car.
 */
import equal from 'fast-deep-equal';
import type { ContextType } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicLiveEntry } from '#common/domain/scene/customGraphicLive.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { FollowTargetContext } from '../contexts.ts';
import type { SurroundingProps } from '../surroundings.ts';
import { followedCar, followOf } from './follow.ts';

/** Tells a graphic which car the operator has it follow. */
export function FollowTarget({ def, children }: SurroundingProps) {
  const car = useSceneValue(
    ({ customGraphicLive }) => followed(customGraphicLive?.[def.id], def.raceDay?.follow),
    equal,
  );
  return <FollowTargetContext value={car}>{children}</FollowTargetContext>;
}

type Design = NonNullable<GraphicDoc['raceDay']>['follow'];

function followed(
  live: GraphicLiveEntry | undefined,
  design: Design,
): ContextType<typeof FollowTargetContext> {
  // Only without a choice by the operator does a design of 'none' count; any other design then
  // falls to the focused car.
  if (!live?.follow && design === 'none') return null;
  const follow = followOf(live);
  const carNumber = followedCar(follow);
  // Null and undefined differ in meaning, so both pass unchanged.
  return carNumber == null
    ? carNumber
    : { carNumber, ...(follow.mode === 'car' && { carIdx: follow.carIdx }) };
}

import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

interface Props {
  car: Pick<StandingsCar, 'lastLapDeleted'>;
  /** Its time as text. */
  children: ReactNode;
}

/** The last lap of a car, struck through when it was deleted: it counts for nothing, however fast it was. */
export function LastLap({ car, children }: Props) {
  return car.lastLapDeleted ? <s>{children}</s> : children;
}

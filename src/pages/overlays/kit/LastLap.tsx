import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { isDeletedLap } from '#common/race/laps.ts';

interface Props {
  car: Pick<StandingsCar, 'lastLapDeleted'>;
  /** Its time as text. */
  children: ReactNode;
}

/** The last lap of a car, struck through when it was deleted. */
export function LastLap({ car, children }: Props) {
  return <LapFigure isDeleted={isDeletedLap('last', car)}>{children}</LapFigure>;
}

/** A figure that may tell of a deleted lap; see `isDeletedLap`. */
export function LapFigure({ isDeleted, children }: { isDeleted: boolean; children: ReactNode }) {
  return isDeleted ? <s>{children}</s> : children;
}

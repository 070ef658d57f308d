import type { ComponentProps } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { DriverName } from './DriverName.tsx';
import { useAlikeName } from './useNameInRoom.ts';

interface Props extends Omit<ComponentProps<typeof DriverName>, 'name'> {
  /** The list that it stands in. */
  of: string;
  car: Pick<StandingsCar, 'driverName'>;
  /** As the operator wants it, and as `useNameInRoom` made it fit. */
  chosen: string;
  shown: string;
}

/** A name in a list that stands in one form: that which its longest name needs. */
export function AlikeDriverName({ of, car, chosen, shown, ...place }: Props) {
  return <DriverName name={useAlikeName(of, car, chosen, shown)} {...place} />;
}

import type { ComponentProps } from 'react';
import { RelayCamFrame } from '../../core/cameras/RelayCamFrame.tsx';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';

interface Props extends Omit<ComponentProps<typeof RelayCamFrame>, 'entry' | 'title'> {
  custId: number | null;
}

/** The camera that the operator has given the driver, as far as the video relay brings it. */
export function DriverCamFrame({ custId, ...props }: Props) {
  const entry = useSceneValue(({ driverCams }) => (custId && custId > 0 ? driverCams?.[custId] : undefined));
  return <RelayCamFrame entry={entry} {...props} />;
}

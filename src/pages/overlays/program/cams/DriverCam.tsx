/*
 * Chooses, by the source that the scene sets for a driver, between the video of this machine and
 * the relay's frame, and passes the other props on to it.
 */
import type { ComponentProps } from 'react';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { LocalCamVideo } from './LocalCamVideo.tsx';
import { useLiveOutput } from './useLiveOutput.ts';

type Props = Omit<ComponentProps<typeof DriverCamFrame>, 'onStatus' | 'muted'>;

/** A driver's camera, whether the relay brings it or it hangs on this machine. */
export function DriverCam({ custId, qualityCap, ...props }: Props) {
  const isLocal = useSceneValue(({ driverCams }) => custId && driverCams?.[custId]?.source === 'local');
  const isLiveOutput = useLiveOutput();
  if (isLocal) return <LocalCamVideo custId={custId} preview={!isLiveOutput} {...props} />;
  // The cap goes to the relay's frame alone; without one the prop is left out, not set to
  // undefined.
  return <DriverCamFrame custId={custId} {...(qualityCap !== undefined && { qualityCap })} {...props} />;
}

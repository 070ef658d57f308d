/*
 * Boils down what is known of a camera to one of five states, then draws it as a mark with a word.
 * camState decides without React; CamMark uses the state both as a class and as the end of a text
 * key, so a new state needs a style and a text.
 */
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { lacksVideoRelay } from '../../../../core/cameras/camViewLink.ts';
import { isCamUsable } from '../../../../core/cameras/crewCams.ts';
import type { LocalCamWord } from '../../../../core/cameras/localCams.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import type { CamProbe } from '../../readiness/camProbes.ts';

export type CamState = 'live' | 'offline' | 'noRelay' | 'none' | 'unknown';

/**
 * A word that is missing here counts as offline, by the fallback in camState.
 */
const ofUsb: Readonly<Partial<Record<LocalCamWord, CamState>>> = {
  live: 'live',
  opening: 'unknown',
  unknown: 'unknown',
  elsewhere: 'unknown',
};

/** `usb`: what the service says of the camera on this machine. */
export function camState(
  link: CamLink | undefined,
  probe: CamProbe | undefined,
  usb: LocalCamWord,
): CamState {
  if (!isCamUsable(link)) return 'none';
  // A local camera is judged by `usb` alone and its probe is ignored: 'opening' gives 'unknown',
  // whatever the probe says.
  if (link.source === 'local') return ofUsb[usb] ?? 'offline';
  if (lacksVideoRelay(link)) return 'noRelay';
  if (probe?.status === 'unset') return 'none';
  // Without a probe result the state is 'unknown', not 'offline'.
  return probe?.status ?? 'unknown';
}

/** A mark with its word: neither the form nor the colour speaks alone. */
export function CamMark({ state }: { state: CamState }) {
  const t = useTranslate();
  return (
    <span className={`jask-cam ${state}`}>
      <i />
      {t(`control.jask.cam.${state}`)}
    </span>
  );
}

// Two leagues have bands for more moments than the others, and follow what their operator calls by hand.
import { useEffect, useEffectEvent, useRef } from 'react';
import { isZebLook } from '#common/domain/scene/zebSafetyCar.ts';
import { isNewRestart } from '#common/race/raceControlFeed.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useRaceControlEvents } from '../../../logic/ferro/useRaceControlEvents.ts';
import { useFinalLapCue } from '../../../logic/race/finalLapCue.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';
import type { ShownBand } from './useStingStage.ts';

interface Props {
  onBand: (band: Omit<ShownBand, 'kind'>) => void;
}

export function ZebCues({ onBand }: Props) {
  const { mirror, deployed, deployNonce, greenNonce } = useManualFlagCues();
  // While a safety car called by hand is out, the final lap gets no band.
  useFinalLap(mirror && deployed, onBand);
  const band = useEffectEvent(onBand);
  // Only a new nonce runs this, so switching mirror on later replays nothing. The effect also runs
  // on mounting, where a nonce of 0 has to stay silent.
  useEffect(() => {
    if (mirror && deployNonce > 0) band({ moment: 'caution', labelKey: 'overlay.flags.safetyCar' });
  }, [deployNonce]);
  useEffect(() => {
    if (mirror && greenNonce > 0) band({ moment: 'green' });
  }, [greenNonce]);
  return null;
}

export function FerroCues({ onBand }: Props) {
  const isCalledByHand = useTopic('session', ({ theme, sceneConfig }) =>
    isZebLook(theme?.themeId, sceneConfig?.overlayThemes ?? {}),
  );
  const { mirror, deployed } = useManualFlagCues(isCalledByHand ?? false);
  useFinalLap(mirror && deployed, onBand);
  const raceControl = useTopic('session', (session) => session.raceControl);
  // Several restarts in one batch of cues still make a single band.
  useRaceControlEvents(raceControl, ({ cues }) => {
    if (cues.some(isNewRestart)) onBand({ moment: 'green', restart: true });
  });

  const isRace = useTopic('session', ({ sessionKind }) => sessionKind === 'race') ?? false;
  const isRed = useTopic('liveData', ({ flag }) => flag === 'red');
  const before = useRef(isRed);
  const onRed = useEffectEvent(() => isRace && !(mirror && deployed) && onBand({ moment: 'red' }));
  useEffect(() => {
    // Strictly false: going from undefined to true means that the page opened during a red flag,
    // which is no news. The ref is updated after the check, or the change could never be seen.
    if (isRed && before.current === false) onRed();
    before.current = isRed;
  }, [isRed]);
  return null;
}

/**
 * Reports the step from "none" to "cue" and no other. The ref starts with the first reading, so a
 * page that opens on the cue shows no band for it.
 */
function useFinalLap(isSafetyCarOut: boolean, onBand: Props['onBand']): void {
  const flag = useTopic('liveData', (live) => live.flag);
  const reading = useFinalLapCue(flag ?? 'none');
  const before = useRef(reading);
  const onCue = useEffectEvent(() => !isSafetyCarOut && onBand({ moment: 'finalLap' }));
  useEffect(() => {
    if (reading === 'cue' && before.current === 'none') onCue();
    before.current = reading;
  }, [reading]);
}

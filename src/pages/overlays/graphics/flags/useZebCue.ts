// Plays what the operator calls by hand: the safety car comes as a banner, shrinks to a bug while it is out, and goes.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';

/** The style sheet plays the way out in this time. */
export const ZEB_SC_EXIT_MS = 360;

export interface ZebCueShape {
  readonly shape: 'banner' | 'bug' | 'green';
  readonly leaving: boolean;
  /** Names the showing: another key comes in anew. */
  readonly key: number;
  /** Shown without its entrance. */
  readonly instant: boolean;
}

export function useZebCue(enabled: boolean): ZebCueShape | null {
  const cues = useManualFlagCues(enabled);
  const [cue, setCue] = useState<ZebCueShape | null>(null);
  const count = useRef(0);
  // Only the last call counts, so there is never more than one step ahead.
  const ahead = useRef<ReturnType<typeof setTimeout>>(undefined);

  function after(ms: number, step: () => void) {
    clearTimeout(ahead.current);
    ahead.current = setTimeout(step, ms);
  }
  function show(shape: ZebCueShape['shape'], instant = false) {
    clearTimeout(ahead.current);
    count.current += 1;
    setCue({ shape, leaving: false, key: count.current, instant });
  }
  function clear() {
    clearTimeout(ahead.current);
    setCue(null);
  }
  function leave(next: () => void) {
    setCue((now) => now && { ...now, leaving: true });
    after(motionReduced() ? 0 : ZEB_SC_EXIT_MS, next);
  }

  const { ready, deployed, bannerSec, greenHoldSec, deployNonce, greenNonce, withdrawNonce } = cues;
  const onReady = useEffectEvent(() => {
    if (deployed) show(bannerSec > 0 ? 'bug' : 'banner', true);
  });
  const onDeploy = useEffectEvent(() => {
    show('banner');
    if (bannerSec > 0) after(bannerSec * 1000, () => leave(() => show('bug')));
  });
  const onGreen = useEffectEvent(() => {
    show('green');
    after(greenHoldSec * 1000, () => leave(clear));
  });
  const onWithdraw = useEffectEvent(() => leave(clear));
  const onOff = useEffectEvent(clear);

  // Once for each time that the look is on: what is out already stands there at once.
  const isOpen = useRef(false);
  useEffect(() => {
    if (!enabled) {
      isOpen.current = false;
      onOff();
    } else if (ready && !isOpen.current) {
      isOpen.current = true;
      onReady();
    }
  }, [enabled, ready]);
  useEffect(() => {
    if (deployNonce > 0) onDeploy();
  }, [deployNonce]);
  useEffect(() => {
    if (greenNonce > 0) onGreen();
  }, [greenNonce]);
  useEffect(() => {
    if (withdrawNonce > 0) onWithdraw();
  }, [withdrawNonce]);
  useEffect(() => () => clearTimeout(ahead.current), []);
  return enabled ? cue : null;
}

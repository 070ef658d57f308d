/*
 * Passes a cue's props on to `OverlayCueButtons`, with the variant fixed to `qcs`.
 */
import type { CueControlProps } from '../shell/quickCues/cueControls.ts';
import { OverlayCueButtons } from './OverlayCueButtons.tsx';

/** Beside a quick cue. */
export function QuickCueButtons(props: CueControlProps) {
  return <OverlayCueButtons {...props} variant="qcs" />;
}

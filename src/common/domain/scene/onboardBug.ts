/*
 * Declares the settings of a bug with a label, four switches and a camera size.
 */
import { bool, int, section, text } from './section.ts';

export const onboardBug = section({
  label: text(24),
  showNumberArt: bool(true),
  showMake: bool(true),
  showSponsor: bool(false),
  showCam: bool(false),
  camSizePct: int(100, 50, 150),
});

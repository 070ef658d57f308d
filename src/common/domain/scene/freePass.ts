import { bool, section, text } from './section.ts';

/** The car that gets a lap back at a caution. Blank labels = the built-in words. */
export const freePass = section({
  /** Also names the likely car on road courses. */
  projectedOnRoad: bool(false),
  label: text(32),
  waveLabel: text(32),
});

// What the light panel shows for each flag, and which flag it shows.
import type { CarFlag, RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { FlagBoard } from '#common/domain/scene/flagBoard.ts';
import { endOfSessionKey } from '../../../logic/race/sessionEnd.ts';
import { endOfSessionNoteKey } from './flagCopy.ts';

/**
 * What the panel needs to draw one flag. The two texts are given as translation keys, while `name`
 * is plain English.
 */
export interface BoardFlagCopy {
  readonly field: 'solid' | 'sc' | 'checkered' | 'meatball';
  /**
   * Set only for the two faces with the field 'sc', which carry the letters 'PC' or 'SC'.
   */
  readonly glyph?: string;
  /** For those who can't see it. */
  readonly name: string;
  readonly flagKey: string;
  readonly subKey: string;
  /**
   * Doesn't identify a flag: black and disqualified share 'fbd-black', and both pacing faces share
   * 'fbd-caution'.
   */
  readonly mod: string;
}

/** The flag for one car, or the flag for all. */
export type BoardSource =
  | { readonly from: 'car'; readonly flag: Exclude<CarFlag, 'none'> }
  | { readonly from: 'global'; readonly flag: Exclude<SimFlag, 'none'> };

// biome-ignore format: one face a line
const trackFaces: Readonly<Record<Exclude<SimFlag, 'none' | 'caution'>, BoardFlagCopy>> = {
  green: { field: 'solid', name: 'Green flag', flagKey: 'overlay.flags.green', subKey: 'overlay.flags.sub.trackClear', mod: 'fbd-green' },
  yellow: { field: 'solid', name: 'Yellow flag', flagKey: 'overlay.flags.yellow', subKey: 'overlay.flags.sub.caution', mod: 'fbd-yellow' },
  red: { field: 'solid', name: 'Red flag', flagKey: 'overlay.flags.red', subKey: 'overlay.flags.sub.sessionStopped', mod: 'fbd-red' },
  white: { field: 'solid', name: 'White flag', flagKey: 'overlay.flags.white', subKey: 'overlay.flags.sub.lastLap', mod: 'fbd-white' },
  checkered: { field: 'checkered', name: 'Checkered flag', flagKey: 'overlay.flags.chequered', subKey: 'overlay.flags.sub.finish', mod: 'fbd-checkered' },
};

// biome-ignore format: one face a line
const pacingFaces: Readonly<Record<FlagBoard['pacing'], BoardFlagCopy>> = {
  'pace-car': { field: 'sc', glyph: 'PC', name: 'Pace car', flagKey: 'overlay.flags.paceCar', subKey: 'overlay.flags.sub.caution', mod: 'fbd-caution' },
  'safety-car': { field: 'sc', glyph: 'SC', name: 'Safety car', flagKey: 'overlay.flags.safetyCar', subKey: 'overlay.flags.sub.fullCourseYellow', mod: 'fbd-caution' },
};

// biome-ignore format: one face a line
const carFaces: Readonly<Record<Exclude<CarFlag, 'none'>, BoardFlagCopy>> = {
  black: { field: 'solid', name: 'Black flag', flagKey: 'overlay.flags.black', subKey: 'overlay.flags.sub.reportToPits', mod: 'fbd-black' },
  meatball: { field: 'meatball', name: 'Meatball flag', flagKey: 'overlay.flags.meatball', subKey: 'overlay.flags.sub.mechanicalPitNow', mod: 'fbd-meatball' },
  warning: { field: 'solid', name: 'Warning flag', flagKey: 'overlay.flags.warning', subKey: 'overlay.flags.sub.furledBlack', mod: 'fbd-warning' },
  dsq: { field: 'solid', name: 'Disqualified', flagKey: 'overlay.flags.dsq', subKey: 'overlay.flags.sub.disqualified', mod: 'fbd-black' },
  blue: { field: 'solid', name: 'Blue flag', flagKey: 'overlay.flags.blue', subKey: 'overlay.flags.sub.yieldFasterCar', mod: 'fbd-blue' },
};

/** A flag for the car itself comes before one for all. */
export function boardSource(carFlag: CarFlag, trackFlag: SimFlag, forced: boolean): BoardSource | null {
  // A car under blue while the track is red gets the blue flag, from 'car'.
  if (carFlag !== 'none') return { from: 'car', flag: carFlag };
  if (trackFlag !== 'none') return { from: 'global', flag: trackFlag };
  // A forced panel needs something to draw even when no flag is out, so it gets yellow. Otherwise
  // null means that there is nothing to show.
  return forced ? { from: 'global', flag: 'yellow' } : null;
}

/**
 * Finds the face for a source. `pacing` matters only for a caution and `kind` only for the
 * checkered flag; `phase` matters only once that flag ends a session that has words of its own for
 * it.
 */
export function boardFace(
  source: BoardSource,
  pacing: FlagBoard['pacing'],
  { kind, phase }: { readonly kind: SessionKind; readonly phase: RacePhase },
): BoardFlagCopy {
  if (source.from === 'car') return carFaces[source.flag];
  // Has to come before the lookup in `trackFaces`, which has no entry for caution.
  if (source.flag === 'caution') return pacingFaces[pacing];
  const endKey = source.flag === 'checkered' ? endOfSessionKey(kind) : null;
  // Any flag but the checkered one ends here, and so does a checkered one in a kind of session
  // without its own words for the end.
  if (!endKey) return trackFaces[source.flag];
  // The note follows the phase: final laps while the session is still under way, session complete
  // after that.
  const subKey = endOfSessionNoteKey(phase);
  return { field: 'solid', name: 'Session over', flagKey: endKey, subKey, mod: 'fbd-ended' };
}

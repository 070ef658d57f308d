// What a wipe over the tower says: its word, a line above it, and the lap or the car that it is about.
import type { Translate } from '#common/lib/translateType.ts';
import type { ProgressWords } from '../head/progressLine.ts';
import type { WipeCue, WipeState } from './flagSequence.ts';
import '../pylonTexts.ts';

export interface WipeCar {
  readonly num: string;
  readonly name: string;
  readonly artUrls: readonly string[];
}

export interface WipeInfo {
  /** "{n}" in it stands for the number of the stage. */
  readonly word: string;
  readonly kicker?: string;
  readonly plate?:
    | { readonly lapWord: string; readonly lap: number; readonly total?: number }
    | { readonly text: string };
  readonly n?: number;
  readonly car?: WipeCar;
}

interface Race {
  readonly labels: ProgressWords;
  readonly leaderLap: number;
  readonly lapsTotal: number | null;
  /** Of the race or the stage, once the car is home. */
  readonly winner: WipeCar | null;
  readonly isRace?: boolean;
}

export function pylonWipeInfo(
  t: Translate,
  { kind, restart, red, n = 1 }: WipeState,
  { labels, leaderLap, lapsTotal, winner, isRace = true }: Race,
): WipeInfo {
  // Outside races each car counts its own laps.
  const plate = isRace &&
    leaderLap > 0 && {
      plate: { lapWord: labels.lapWord, lap: leaderLap, ...(lapsTotal && { total: lapsTotal }) },
    };
  const wonBy = (kicker: string) => winner && { kicker: t(kicker), car: winner };
  switch (kind) {
    case 'yellow':
      return { word: red ? t('overlay.flags.red') : labels.caution, ...plate };
    case 'green':
      if (!restart) return { word: t('overlay.banner.greenFlag'), ...plate };
      return { word: labels.restart, kicker: t('overlay.banner.greenFlag'), ...plate };
    case 'onetogreen':
      return { word: t('overlay.pylon.wipe.toGreen'), ...plate };
    case 'white':
      return { word: t('overlay.pylon.wipe.white'), plate: { text: labels.finalLap } };
    case 'checkered': {
      const word = t('overlay.pylon.wipe.checkered');
      return isRace ? { word, ...wonBy('overlay.pylon.wipe.winner') } : { word };
    }
    case 'stage':
      return { word: t('overlay.pylon.wipe.stageEnd'), n, ...wonBy('overlay.pylon.wipe.stageWinner') };
    case 'overtime':
      return { word: labels.overtime, kicker: t('overlay.pylon.wipe.gwc'), ...plate };
  }
}

/** The state of the race in a few words. */
export function pylonStateLabel(t: Translate, { kind, n = 1 }: WipeCue): string {
  switch (kind) {
    case 'onetogreen':
      return t('overlay.pylon.wipe.oneToGreen');
    case 'white':
      return t('overlay.pylon.wipe.white');
    case 'stage':
      return t('overlay.pylon.wipe.stageEnd', { n });
    case 'overtime':
      return t('overlay.pylon.wipe.overtime');
  }
}

/** Themes that tell of the moment on a card of their own. */
export function hasOwnStageCard(themeId: string, kind: WipeState['kind']): boolean {
  return themeId === 'kelp' || themeId === 'kelp-road' || (themeId === 'hollin' && kind === 'stage');
}

// The flags of the session as the lamps of this look name them.
import type { SimFlag } from '#common/domain/enums.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** In the order of their lamps. */
export const ferroFlagTones = ['green', 'yellow', 'sc', 'white', 'chq', 'red'] as const;
export type FerroFlagTone = (typeof ferroFlagTones)[number];

const tones: Readonly<Partial<Record<SimFlag, FerroFlagTone>>> = {
  green: 'green',
  yellow: 'yellow',
  caution: 'sc',
  white: 'white',
  checkered: 'chq',
  red: 'red',
};

const toneTexts = {
  green: 'overlay.banner.greenFlag',
  yellow: 'overlay.flags.yellow',
  sc: 'overlay.flags.safetyCar',
  white: 'overlay.progress.finalLap',
  chq: 'overlay.flags.chequered',
  red: 'overlay.banner.redFlag',
} as const satisfies Record<FerroFlagTone, string>;

/** Null while no flag is out. The last lap of a timed race is shown as the white flag that the simulator doesn't wave. */
export function ferroFlagTone(flag: SimFlag, timedFinalLap: boolean): FerroFlagTone | null {
  return flag === 'green' && timedFinalLap ? 'white' : (tones[flag] ?? null);
}

/** `sectors`: where the track is yellow. */
export function ferroFlagLabel(tone: FerroFlagTone, t: Translate, sectors: readonly number[]): string {
  if (tone !== 'yellow' || sectors.length === 0) return t(toneTexts[tone]);
  const named = sectors.map((n) => t('overlay.status.ferro.sector', { n }));
  return t('overlay.status.ferro.yellowAt', { sectors: named.join('/') });
}

import { pageAssetUrl } from '../server/serverAddress.ts';

const compounds = { S: 'soft', M: 'medium', H: 'hard', W: 'wet', I: 'inter', D: 'dry' } as const;
type Tone = keyof typeof compounds;

export interface TyreCompound {
  key: (typeof compounds)[Tone];
  tone: Tone;
  label: string;
  /** Its icon. */
  url: string;
}

/** By the letter that the simulator gives; a letter that no other compound has means dry tyres. */
export function tyreCompoundInfo(letter: string | null | undefined): TyreCompound | null {
  const label = letter?.trim().toUpperCase();
  if (!label) return null;
  const tone = Object.hasOwn(compounds, label) ? (label as Tone) : 'D';
  const key = compounds[tone];
  return { key, tone, label, url: pageAssetUrl(`tyres/${key}.svg`) };
}

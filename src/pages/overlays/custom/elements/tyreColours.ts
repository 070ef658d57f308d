import type { TyreElement } from '#common/document/format/elements.ts';
import type { Size } from '#common/document/format/style.ts';
import { readableInk } from '../../../core/theme/colour.ts';

const colours = {
  soft: '#ee2b3a',
  medium: '#f2d000',
  hard: '#f2f2f2',
  intermediate: '#00d24a',
  wet: '#2f7fe0',
  unknown: '#7a828c',
} as const;
type Compound = keyof typeof colours;

const byLetter: Readonly<Record<string, Compound>> = {
  S: 'soft',
  M: 'medium',
  H: 'hard',
  I: 'intermediate',
  W: 'wet',
};

export interface TyreLook {
  colour: string;
  ink: string;
  /** Empty for a compound that isn't known. */
  letter: string;
}

/** Simulators write the compound out or give its letter. */
export function tyreLook(compound: string | null | undefined, labelInk: TyreElement['labelInk']): TyreLook {
  const letter = compound?.trim().charAt(0).toUpperCase() ?? '';
  const kind = Object.hasOwn(byLetter, letter) ? (byLetter[letter] as Compound) : 'unknown';
  const colour = colours[kind];
  const isBright = kind === 'hard' || kind === 'medium';
  const ink = labelInk === 'readable' ? readableInk(colour) : isBright ? '#101418' : '#f4f6f8';
  return { colour, ink, letter: kind === 'unknown' ? '' : letter };
}

/** How large the letter is in a badge of that size, as long as nobody sets it. */
export const tyreLetterPx = ({ w, h }: Size): number => Math.round(Math.min(w, h) * 0.5);

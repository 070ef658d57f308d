import type { Translate } from '#common/lib/translateType.ts';
import { PictureTooLarge } from './logoToPng.ts';
import { SvgRefused } from './sanitizeSvg.ts';
import './kitTexts.ts';

/** The text that says why a drawing isn't taken, and what it names; null for other errors. */
export function svgRefusal(error: unknown): { key: string; vars: { found: string } } | null {
  if (!(error instanceof SvgRefused)) return null;
  return { key: `control.upload.svg.${error.fault}`, vars: { found: error.found } };
}

/** Why `logoToPng` didn't take a picture; null for a file that is none. */
export function refusedLogoText(t: Translate, error: unknown): string | null {
  if (error instanceof PictureTooLarge) return t('control.upload.pixels');
  const refusal = svgRefusal(error);
  return refusal && t(refusal.key, refusal.vars);
}

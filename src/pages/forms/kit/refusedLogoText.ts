import type { Translate } from '#common/lib/translateType.ts';
import { SvgRefused } from './sanitizeSvg.ts';
import './kitTexts.ts';

/** The text that says why a drawing isn't taken, and what it names; null for other errors. */
export function svgRefusal(error: unknown): { key: string; vars: { found: string } } | null {
  if (!(error instanceof SvgRefused)) return null;
  return { key: `control.upload.svg.${error.fault}`, vars: { found: error.found } };
}

/** Why `logoToPng` didn't take a drawing; null for every other file, which is no picture at all. */
export function refusedLogoText(t: Translate, error: unknown): string | null {
  const refusal = svgRefusal(error);
  return refusal && t(refusal.key, refusal.vars);
}

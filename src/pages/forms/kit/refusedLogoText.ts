import type { Translate } from '#common/lib/translateType.ts';
import { SvgRefused } from './sanitizeSvg.ts';
import './kitTexts.ts';

/** Why `logoToPng` didn't take a drawing; null for every other file, which is no picture at all. */
export function refusedLogoText(t: Translate, error: unknown): string | null {
  return error instanceof SvgRefused ? t(`control.upload.svg.${error.fault}`, { found: error.found }) : null;
}

// Whether the sources in OBS have the size that the graphics are made for.
import { OUTPUT_PRESETS } from '#common/domain/scene/scalars.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { DesignSize } from '../../overlays/overlayDesignSize.ts';
import { type Size, STAGE } from './monitorLayout.ts';
import './monitorTexts.ts';

/**
 * `size` is what the source has now and `recommended` what it should be set to; the texts print
 * both.
 */
export interface ObsSizeWarning {
  /** Stretched or cut, or drawn with too few pixels. */
  readonly kind: 'shape' | 'small';
  readonly size: Size;
  readonly recommended: Size;
  /** Null for a source that shows the whole program. */
  readonly overlay: string | null;
}

/**
 * A ratio may differ by 2 percent: for a wanted ratio of 2, 1010×500 gives 2.02 and passes, while
 * 1050×500 gives 2.1 and fails.
 */
const SHAPE_TOLERANCE = 0.02;
/**
 * A source may be 5 percent narrower than wanted: for 400 pixels, 385 is enough and 370 is not.
 */
const WIDTH_TOLERANCE = 0.05;

export function programSourceWarning(size: Size, output?: Size): ObsSizeWarning | null {
  if (!isPositive(size)) return null;
  // Without a usable output size the 1080p preset stands in, so a warning can still name a size.
  const recommended = output && isPositive(output) ? output : OUTPUT_PRESETS['1080p'];
  const warning = { size, recommended, overlay: null };
  if (!hasShape(size, STAGE.width / STAGE.height)) return { kind: 'shape', ...warning };
  // An output wider than the stage demands no more than the stage's width, while a smaller output
  // lowers the demand. Shape was settled above, so checking the width alone is enough.
  const isWide = isWideEnough(size, Math.min(recommended.width, STAGE.width));
  return isWide ? null : { kind: 'small', ...warning };
}

export function worstProgramSourceWarning(sizes: readonly Size[], output?: Size): ObsSizeWarning | null {
  return worst(sizes.map((size) => programSourceWarning(size, output)));
}

/** A source as large as the whole program is right for every overlay. */
export function overlaySourceWarning(
  size: Size,
  design: DesignSize,
  output?: Size,
  overlay: string | null = null,
): ObsSizeWarning | null {
  if (!isPositive(size) || programSourceWarning(size, output) === null) return null;
  const isShaped = hasShape(size, design.w / design.h);
  if (isShaped && isWideEnough(size, design.w)) return null;
  const recommended = { width: design.w, height: design.h };
  // Shape wins when both are wrong: a source that is narrow and also misshapen is reported as
  // 'shape'.
  return { kind: isShaped ? 'small' : 'shape', size, recommended, overlay };
}

/** The worst of all sources: a wrong shape before too few pixels, then the narrowest. */
export function obsSourceWarning(
  programSizes: readonly Size[],
  overlaySizes: readonly (Size & { readonly overlay: string })[],
  designSizeOf: (overlay: string) => DesignSize | null,
  output?: Size,
): ObsSizeWarning | null {
  const ofOverlays = overlaySizes.map(({ overlay, width, height }) => {
    const design = designSizeOf(overlay);
    // An overlay without a known design size yields null, which `worst` drops.
    return design && overlaySourceWarning({ width, height }, design, output, overlay);
  });
  return worst([worstProgramSourceWarning(programSizes, output), ...ofOverlays]);
}

export function programWarningText(t: Translate, { kind, size, recommended }: ObsSizeWarning): string {
  const vars = sizeVars(size, recommended);
  // Only the 'small' kind gets the fourth sentence, about a lower resolution.
  const parts = [
    t('control.obs.program.warnHead', vars),
    t(kind === 'shape' ? 'control.obs.program.warnShape' : 'control.obs.program.warnSmall', vars),
    t('control.obs.program.warnFix', vars),
    ...(kind === 'small' ? [t('control.obs.program.warnLowerRes', vars)] : []),
  ];
  return parts.join(' ');
}

export function overlayWarningText(
  t: Translate,
  { kind, size, recommended }: ObsSizeWarning,
  name: string,
): string {
  const vars = { ...sizeVars(size, recommended), name };
  return [
    t('control.obs.overlay.warnHead', vars),
    t(kind === 'shape' ? 'control.obs.overlay.warnShape' : 'control.obs.overlay.warnSmall', vars),
    t('control.obs.program.warnFix', vars),
  ].join(' ');
}

/** "1920×1080". */
export function sizeText({ width, height }: Size): string {
  return `${width}×${height}`;
}

/**
 * Shapes rank 0 and small ones 1, and width breaks ties: of a small 640, a shape 1280 and a shape
 * 900, the shape 900 wins. An empty list gives null.
 */
function worst(warnings: readonly (ObsSizeWarning | null)[]): ObsSizeWarning | null {
  const found = warnings.filter((warning) => warning !== null);
  const rank = ({ kind }: ObsSizeWarning) => (kind === 'shape' ? 0 : 1);
  // Sorting in place is fine here, as `filter` has already made a new array.
  return found.sort((a, b) => rank(a) - rank(b) || a.size.width - b.size.width)[0] ?? null;
}

/**
 * Keeps zero sizes out of the divisions in `hasShape`; a source that reports none gets no warning.
 */
function isPositive({ width, height }: Size): boolean {
  return width > 0 && height > 0;
}

function hasShape({ width, height }: Size, ratio: number): boolean {
  return Math.abs(width / height / ratio - 1) <= SHAPE_TOLERANCE;
}

function isWideEnough({ width }: Size, wanted: number): boolean {
  return width >= wanted * (1 - WIDTH_TOLERANCE);
}

function sizeVars(size: Size, recommended: Size) {
  return { w: size.width, h: size.height, rw: recommended.width, rh: recommended.height };
}

import { type CSSProperties, type RefObject, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { DataTextElement, TextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { onThemeIdChange } from '../../../core/theme/pageTheme.ts';
import { DEFAULT_TEXT_PX, LINE_FACTOR, type ShrunkText, shrinkFontSize } from './textMeasure.ts';
import { type FontInUse, fontInUse } from './textWidth.ts';

type Fitted = Pick<TextElement | DataTextElement, 'fit' | 'minFontPx' | 'maxLines' | 'frame'>;

export interface TextFit {
  /** For the element's box. */
  fitCss: CSSProperties;
  /** Of the same box. */
  fitRef: RefObject<HTMLDivElement | null>;
  /** For the span around the text. */
  linesCss: CSSProperties;
}

/** Fits a text into the frame of its element; measured again when a font has arrived. */
export function useFitText(el: Fitted, text: string, style: StyleSpec): TextFit {
  const fitRef = useRef<HTMLDivElement>(null);
  const { minFontPx, frame } = el;
  const fit = el.fit ?? (el.maxLines === undefined ? undefined : 'clip');
  const maxLines = linesOf(el);
  const font = useFontInUse(fitRef, style, fit === 'shrink');
  return useMemo(() => {
    if (!fit) return { fitCss: none, fitRef, linesCss: none };
    const shrunk = font
      ? shrinkFontSize(text, style, roomFor(style, frame.w), { minFontPx, maxLines, height: frame.h, font })
      : null;
    // The glow of a text that fits goes beyond its frame, and so does the top of a slanted last letter.
    const reachesOut = style.textShadow || style.italic;
    const fits = fit === 'shrink' && !maxLines && !shrunk?.overflows;
    // A single line is cut at its ends alone: larger letters would lose what hangs below them.
    const cut = maxLines ? 'hidden' : 'clip visible';
    const fitCss: CSSProperties = {
      overflow: reachesOut && fits ? 'visible' : cut,
      whiteSpace: maxLines ? 'normal' : 'nowrap',
      ...(shrunk && { fontSize: shrunk.fontSize }),
    };
    const linesCss = maxLines ? maxLinesStyle({ fit, maxLines }, style) : oneLineStyle(fit, style, shrunk);
    return { fitCss, fitRef, linesCss };
  }, [fit, text, style, frame.w, frame.h, minFontPx, maxLines, font]);
}

const none: CSSProperties = {};
const cutLine: CSSProperties = { minWidth: 0, overflow: 'hidden', textOverflow: 'ellipsis' };

/** Letters of this part of their width are still read at a glance; a text that needs narrower ones is cut. */
export const NARROWEST_LETTERS = 0.65;

function oneLineStyle(fit: string, style: StyleSpec, shrunk: ShrunkText | null): CSSProperties {
  const { align = 'left', letterSpacing = 0 } = style;
  const { overflows = false, narrowing = 0 } = shrunk ?? {};
  if (narrowing >= NARROWEST_LETTERS)
    return {
      flexShrink: 0,
      letterSpacing: Math.min(0, letterSpacing),
      transform: `scaleX(${narrowing})`,
      transformOrigin: align,
    };
  return fit === 'ellipsis' || overflows ? cutLine : none;
}

function linesOf({ maxLines }: Pick<Fitted, 'maxLines'>): number | undefined {
  return Number.isInteger(maxLines) && Number(maxLines) > 0 ? maxLines : undefined;
}

/** Spacing behind the last letter moves a centred text aside; its box makes up for that. */
function roomFor({ padding = 0, align, letterSpacing = 0 }: StyleSpec, width: number): number {
  return width - 2 * padding - (align === 'center' ? Math.abs(letterSpacing) : 0);
}

function maxLinesStyle(
  { fit, maxLines }: { fit: NonNullable<Fitted['fit']>; maxLines: number },
  style: StyleSpec,
): CSSProperties {
  const base: CSSProperties = {
    minWidth: 0,
    maxWidth: '100%',
    overflow: 'hidden',
    whiteSpace: 'normal',
    overflowWrap: 'anywhere',
  };
  if (fit !== 'clip') {
    return { ...base, display: '-webkit-box', WebkitBoxOrient: 'vertical', WebkitLineClamp: maxLines };
  }
  const size = style.fontSize ?? DEFAULT_TEXT_PX;
  const line = style.lineHeight || Math.round(size * LINE_FACTOR * 10) / 10;
  return { ...base, display: 'block', maxHeight: line * maxLines };
}

/** A new record whenever another font may be in use: the texts are then measured again. */
function useFontInUse(
  box: RefObject<HTMLElement | null>,
  style: StyleSpec,
  active: boolean,
): FontInUse | undefined {
  const [font, setFont] = useState<FontInUse>();
  useLayoutEffect(() => {
    if (!active) return;
    const read = () => box.current && setFont(fontInUse(box.current));
    read();
    document.fonts.addEventListener('loadingdone', read);
    // The page writes the theme first; the graphic follows it with its next picture.
    const leaveTheme = onThemeIdChange(() => requestAnimationFrame(read));
    return () => {
      document.fonts.removeEventListener('loadingdone', read);
      leaveTheme();
    };
  }, [active, box, style]);
  return active ? font : undefined;
}

import equal from 'fast-deep-equal';
import { type CSSProperties, type RefObject, use, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { StyleSpec } from '#common/document/format/style.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { onThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { useFontChoice } from '../../../core/theme/useFontChoice.ts';
import { roundTo } from '../../../core/ui/roundTo.ts';
import { RowNumberContext } from '../contexts.ts';
import {
  DEFAULT_TEXT_PX,
  type FittedText,
  LINE_FACTOR,
  letterWidths,
  NARROWEST_LETTERS,
  type ShrunkText,
  shrinkText,
} from './textMeasure.ts';
import { type FontInUse, fontInUse, widthsOf } from './textWidth.ts';

export interface TextFit {
  /** For the element's box. */
  fitCss: CSSProperties;
  /** Of the same box. */
  fitRef: RefObject<HTMLDivElement | null>;
  /** For the span around the text. */
  linesCss: CSSProperties;
}

/** Fits a text into the frame of its element; measured again when a font has arrived. */
export function useFitText(
  el: FittedText & { readonly id: string },
  text: string,
  style: StyleSpec,
): TextFit {
  const fitRef = useRef<HTMLDivElement>(null);
  const { minFontPx, frame } = el;
  const fit = el.fit ?? (el.maxLines === undefined ? undefined : 'clip');
  const maxLines = linesOf(el);
  const font = useFontInUse(fitRef, style, fit === 'shrink');
  const shrink = useMemo(() => {
    const widthOf = font && letterWidths(style, font);
    return (leastPx = minFontPx) =>
      widthOf ? shrinkText({ minFontPx: leastPx, maxLines, frame }, text, style, widthOf) : null;
  }, [text, style, frame, minFontPx, maxLines, font]);
  // What had no room in another font may have it in this one.
  const column = `${el.id} ${font && widthsOf(font)}`;
  const shrunk = useSizeOfColumn(column, style.fontSize ?? DEFAULT_TEXT_PX, shrink);
  return useMemo(() => {
    if (!fit) return { fitCss: none, fitRef, linesCss: none };
    // The glow of a text that fits goes beyond its frame, and so does the top of a slanted last letter.
    const reachesOut = style.textShadow || style.italic;
    const fits = fit === 'shrink' && !maxLines && !shrunk?.overflows;
    // A single line is cut at its ends alone: larger letters would lose what hangs below them.
    const cut = maxLines ? 'hidden' : 'clip visible';
    const fitCss: CSSProperties = {
      overflow: reachesOut && fits ? 'visible' : cut,
      whiteSpace: maxLines ? 'pre-line' : 'nowrap',
      ...(shrunk && { fontSize: shrunk.fontSize }),
    };
    const linesCss = maxLines ? maxLinesStyle({ fit, maxLines }, style) : oneLineStyle(fit, style, shrunk);
    return { fitCss, fitRef, linesCss };
  }, [fit, style, maxLines, shrunk]);
}

/** One long name makes those of the other rows no smaller than this part of their size: its letters get narrower instead. */
const LEAST_OF_COLUMN = 0.75;

/** What the rows of a list say in the same place stands in one size, that of the longest. */
function useSizeOfColumn(
  column: string,
  basePx: number,
  shrink: (leastPx?: number) => ShrunkText | null,
): ShrunkText | null {
  const isInRow = use(RowNumberContext) !== null;
  const own = useMemo(() => shrink(), [shrink]);
  const neededPx = own && isInRow ? basePx - Math.max(own.fontSize, LEAST_OF_COLUMN * basePx) : 0;
  const lessPx = useCommonMost(`${column} ${basePx}`, neededPx);
  return useMemo(() => {
    if (!isInRow || lessPx === 0) return own;
    const fontSize = roundTo(basePx - lessPx, 1);
    if (!own || own.fontSize >= fontSize) return { overflows: false, ...own, fontSize };
    const narrowed = shrink(fontSize);
    return (narrowed?.narrowing ?? 0) >= NARROWEST_LETTERS ? narrowed : own;
  }, [isInRow, lessPx, own, basePx, shrink]);
}

const none: CSSProperties = {};
const cutLine: CSSProperties = { minWidth: 0, overflow: 'hidden', textOverflow: 'ellipsis' };
/** The top of the last letter leans out of the line. */
const cutSlanted: CSSProperties = { ...cutLine, paddingRight: '0.2em' };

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
  if (fit !== 'ellipsis' && !overflows) return none;
  return style.italic ? cutSlanted : cutLine;
}

function linesOf({ maxLines }: Pick<FittedText, 'maxLines'>): number | undefined {
  return Number.isInteger(maxLines) && Number(maxLines) > 0 ? maxLines : undefined;
}

function maxLinesStyle(
  { fit, maxLines }: { fit: NonNullable<FittedText['fit']>; maxLines: number },
  style: StyleSpec,
): CSSProperties {
  const base: CSSProperties = {
    minWidth: 0,
    maxWidth: '100%',
    overflow: 'hidden',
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
  const choice = useFontChoice();
  const [font, setFont] = useState<FontInUse>();
  useLayoutEffect(() => {
    if (!active) return;
    const read = () => box.current && setFont(fontInUse(box.current));
    read();
    document.fonts.addEventListener('loadingdone', read);
    const leaveSheets = onThemeSheet(read);
    // What is around the graphic writes its theme after it.
    const next = requestAnimationFrame(() => {
      const now = box.current && fontInUse(box.current);
      if (now) setFont((before) => (equal(before, now) ? before : now));
    });
    return () => {
      document.fonts.removeEventListener('loadingdone', read);
      leaveSheets();
      cancelAnimationFrame(next);
    };
  }, [active, box, style, choice]);
  return active ? font : undefined;
}

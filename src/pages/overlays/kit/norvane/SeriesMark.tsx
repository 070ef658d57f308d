import type { NorvaneSeries } from '#common/domain/scene/norvane/series.ts';
import { fittedFontSize, splitSeriesText } from './seriesText.ts';

interface Props {
  series: NorvaneSeries | null | undefined;
  as?: 'span' | 'div' | 'b';
  className?: string;
  /** The style sheet's size, and how many characters fit at it. */
  fit?: { chars: number; px: number };
}

/** The name of the series with its accent; nothing without a name. What is too long at half size is marked `data-long`. */
export function SeriesMark({ series, as: Element = 'span', className, fit }: Props) {
  const { lead, accent, tail } = splitSeriesText(series);
  const text = lead + accent + tail;
  if (!text) return null;
  const size = fit && fittedFontSize(text, fit);
  return (
    <Element
      className={className}
      style={size !== fit?.px ? { fontSize: size } : undefined}
      data-long={fit && [...text].length > 2 * fit.chars ? '' : undefined}
    >
      {lead}
      {accent && <em>{accent}</em>}
      {tail}
    </Element>
  );
}

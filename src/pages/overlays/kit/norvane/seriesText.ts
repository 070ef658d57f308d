import { defaultNorvaneSeries, type NorvaneSeries } from '#common/domain/scene/norvane/series.ts';

type Series = NorvaneSeries | null | undefined;

export interface SeriesTextParts {
  lead: string;
  accent: string;
  tail: string;
}

/** The name of the series around the part that stands out. */
export function splitSeriesText(series: Series): SeriesTextParts {
  const name = norvaneSeriesText(series);
  const accent = (series ?? defaultNorvaneSeries).accent.trim();
  const at = accent ? name.toLowerCase().indexOf(accent.toLowerCase()) : -1;
  if (at < 0) return { lead: name, accent: '', tail: '' };
  const end = at + accent.length;
  return { lead: name.slice(0, at), accent: name.slice(at, end), tail: name.slice(end) };
}

/** Empty = no mark. */
export function norvaneSeriesText(series: Series): string {
  return (series ?? defaultNorvaneSeries).name.trim();
}

/** How far a long name shrinks so that it takes the room of `chars` characters, in px; never below half. */
export function fittedFontSize(text: string, { chars, px }: { chars: number; px: number }): number {
  const { length } = [...text];
  return length > chars ? Math.max(Math.round(px / 2), Math.floor((px * chars) / length)) : px;
}

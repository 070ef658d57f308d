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
  const at = placeOfAccent(name, accent);
  if (at < 0) return { lead: name, accent: '', tail: '' };
  const end = at + accent.length;
  return { lead: name.slice(0, at), accent: name.slice(at, end), tail: name.slice(end) };
}

const letters = new Intl.Collator('en', { sensitivity: 'base' });

/** Where in the name it begins, however its letters are written; -1 = it is no part of it. */
export function placeOfAccent(name: string, typed: string): number {
  const accent = typed.trim();
  if (!accent) return -1;
  const places = Array.from({ length: name.length }, (_, at) => at);
  return places.findIndex((at) => letters.compare(name.slice(at, at + accent.length), accent) === 0);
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

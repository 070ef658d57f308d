// All tracks that can be drawn, to pick one for a round.
import { useMemo } from 'react';
import type { TrackData } from '#common/domain/tracks.ts';
import { useTrackInfo } from '../../logic/trackMap/trackData.ts';

export interface CatalogueTrack {
  readonly trackId: number;
  readonly label: string;
  readonly search: string;
}

/** Empty while the files are on their way, and where they can't be had. */
export function useTrackCatalogue(): readonly CatalogueTrack[] {
  const info = useTrackInfo();
  return useMemo(() => (info ? trackCatalogue(info) : []), [info]);
}

function trackCatalogue(info: TrackData['info']): CatalogueTrack[] {
  return Object.entries(info)
    .map(([id, { trackName, configName }]) => {
      const label = [trackName || `#${id}`, configName].filter(Boolean).join(' / ');
      return { trackId: Number(id), label, search: searchText(label) };
    })
    .sort((a, b) => a.label.localeCompare(b.label));
}

/** By id, then by the beginning of the name, then by words anywhere in it. */
export function searchTrackCatalogue(
  catalogue: readonly CatalogueTrack[],
  query: string,
  limit = 8,
): CatalogueTrack[] {
  const wanted = searchText(query);
  if (wanted === '') return [];
  const id = /^#?\d+$/.test(wanted) ? Number(wanted.replace('#', '')) : null;
  const words = wanted.split(' ');
  const groupOf = ({ trackId, search }: CatalogueTrack) => {
    if (trackId === id) return 0;
    if (!words.every((word) => search.includes(word))) return null;
    return search.startsWith(wanted) ? 1 : 2;
  };
  const groups: CatalogueTrack[][] = [[], [], []];
  for (const track of catalogue) groups[groupOf(track) ?? -1]?.push(track);
  return groups.flat().slice(0, limit);
}

function searchText(text: string): string {
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replace(/\s+/g, ' ').trim();
}

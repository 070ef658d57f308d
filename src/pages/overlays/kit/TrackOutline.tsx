import type { ReactNode } from 'react';
import { useTrackEntry } from '../../logic/trackMap/trackData.ts';
import { type TrackGeometry, useTrackGeometry } from '../../logic/trackMap/useTrackGeometry.ts';
import './kit.css';

interface Props {
  trackId: number | null | undefined;
  className?: string;
  /** What stands on the track, in units of its path. Drawn as soon as the path is measured. */
  children?: (geometry: TrackGeometry) => ReactNode;
}

/** The line of the track in the colour of the text; nothing for a track that can't be drawn. */
export function TrackOutline({ trackId, className, children }: Props) {
  const entry = useTrackEntry(trackId);
  const geometry = useTrackGeometry(entry);
  if (!entry) return null;
  return (
    <svg
      className={['track-outline', className].filter(Boolean).join(' ')}
      viewBox={geometry.metrics?.viewBox}
      aria-hidden="true"
    >
      <path ref={geometry.pathRef} d={entry.path} />
      {geometry.metrics && children?.(geometry)}
    </svg>
  );
}

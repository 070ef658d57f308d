import type { CSSProperties } from 'react';
import './preview.css';

interface Props {
  /** Says what is drawn. */
  label: string;
  durationMs: number;
  /** While nothing of the picture behind is seen. */
  cover: { readonly startMs: number; readonly endMs: number } | null;
  /** When the picture behind changes. */
  cutMs?: number | null;
  /** Another one each time that a line is to run through it. */
  playKey?: string | number;
}

/** When a sting covers the picture, from its start at the left to its end. */
export function CoverTrack({ label, durationMs, cover, cutMs = null, playKey }: Props) {
  const at = (ms: number) => `${(Math.min(ms, durationMs) / Math.max(1, durationMs)) * 100}%`;
  const part = cover && ({ '--from': at(cover.startMs), '--to': at(cover.endMs) } as CSSProperties);
  return (
    <span role="img" aria-label={label} className="pv-track">
      {part && <i style={part} />}
      {cutMs !== null && <b style={{ left: at(cutMs) }} />}
      {playKey !== undefined && (
        <u key={playKey} style={{ animationDuration: `${Math.max(1, durationMs)}ms` }} />
      )}
    </span>
  );
}

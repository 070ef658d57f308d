// Small signs of the tower looks.
import './glyphs.css';
import type { CSSProperties } from 'react';
import type { FuelBand } from '../../../logic/tower/fuel.ts';
import type { PlaceChange } from './contracts.ts';

interface FuelBarProps {
  /**
   * Sets the width of the fill unrounded, while the figure is rounded: 41.6 fills 41.6% and reads
   * 42%.
   */
  pct: number;
  /** See `fuelBand`. */
  band: string;
  /**
   * Reaches the stylesheet as the custom property `--fuel-w`, which React's style type doesn't
   * know; hence the cast.
   */
  widthPx: number;
  showPct: boolean;
}

export function FuelBar({ pct, band, widthPx, showPct }: FuelBarProps) {
  return (
    <span className="fuel-bar" data-band={band} style={{ '--fuel-w': `${widthPx}px` } as CSSProperties}>
      <span className="fuel-bar-track">
        <i style={{ width: `${pct}%` }} />
      </span>
      {showPct && <b>{Math.round(pct)}%</b>}
    </span>
  );
}

/** With the laps that the fuel lasts. */
export function FuelCan({ laps, band }: { laps: number; band: FuelBand }) {
  // The drawing is hidden from screen readers, so the number of laps is the text they get.
  return (
    <span className="fuel-can" data-band={band}>
      <svg viewBox="0 0 16 18" aria-hidden="true">
        <path d="M2 5h8.5L14 8.5V16a1 1 0 0 1-1 1H3a1 1 0 0 1-1-1zM3.5 1H9v2.5H3.5z" />
        <path className="fuel-can-mark" d="M5 9l6 5M11 9l-6 5" />
      </svg>
      {laps}
    </span>
  );
}

/**
 * Two stacked chevrons, their tips at y 2 and 7 for "up", at 7 and 12 for "down".
 */
export function PositionChevron({ dir }: { dir: PlaceChange }) {
  return (
    <svg className="pos-chevron" data-dir={dir} viewBox="0 0 12 14" aria-hidden="true">
      <path d={dir === 'up' ? 'M1 7l5-5 5 5M1 12l5-5 5 5' : 'M1 2l5 5 5-5M1 7l5 5 5-5'} />
    </svg>
  );
}

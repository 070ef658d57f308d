/*
 * Draws the height profile of a lap as one SVG: a fading area for each sector, dashed lines where
 * sectors meet, the curve, its ticks and the lowest and highest point. The paths and label places
 * come ready from `art`, while `splits` are shares of the lap that are scaled to the chart's width
 * here. The two empty elements after the SVG are for the marker and lie outside it, so the
 * stretching of the drawing doesn't distort them.
 */
import { useId } from 'react';
import type { SectorSplits } from '#common/domain/trackProfile.ts';
import { CHART, type ElevationArt } from './trackArt.ts';

interface Props {
  art: ElevationArt;
  /**
   * The inner borders from 0 to 1, one fewer than there are areas: the first sector has no entry,
   * as it starts at 0.
   */
  splits: SectorSplits;
  /** One a sector. */
  colours: readonly string[];
  /** The heights come from the survey that the chart names. */
  isSurveyed: boolean;
}

/** The heights of the lap; `useLapDrawing` moves the marker along. */
export function ElevationChart({ art, splits, colours, isSurveyed }: Props) {
  // Gradients are found by id in the whole document, so two charts on one page need different
  // ones.
  const id = useId();
  const { width, height } = CHART;
  return (
    <div className="nv-ti-chart">
      <svg viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none" aria-hidden="true">
        {art.areas.map((area, index) => {
          const colour = colours[index];
          // With splits of 0.3 and 0.7 the names stand 10 units after 0, 0.3 and 0.7 of the width.
          const start = index === 0 ? 0 : (splits[index - 1] ?? 0);
          return (
            <g key={area}>
              <linearGradient id={`${id}${index}`} x2="0" y2="1">
                <stop stopColor={colour} stopOpacity={colour === '#ffffff' ? 0.2 : 0.42} />
                <stop offset="1" stopColor={colour} stopOpacity={0} />
              </linearGradient>
              <path d={area} fill={`url(#${id}${index})`} />
              <text className="nv-ti-sector-name" x={start * width + 10} y={8} style={{ fill: colour }}>
                S{index + 1}
              </text>
            </g>
          );
        })}
        {splits.map((split) => (
          <path
            key={split}
            d={`M${split * width} 0V${height}`}
            stroke="#ffffff"
            strokeDasharray="5 5"
            opacity={0.4}
          />
        ))}
        <text className="is-soft" x={width} y={-8} textAnchor="end">
          {isSurveyed ? 'ELEVATION · SRTM' : 'ELEVATION'}
        </text>
        <path d={`M0 ${height}H${width}`} stroke="#ffffff" opacity={0.35} />
        <path d={art.curve} fill="none" stroke="#ffffff" strokeWidth={3} strokeLinejoin="round" />
        {art.ticks.map(({ text, at: [x, y], anchor }) => (
          <g key={text}>
            <path d={`M${x} ${y}V${height + 6}`} stroke="#ffffff" opacity={0.35} />
            <text x={x} y={height + 26} textAnchor={anchor}>
              {text}
            </text>
          </g>
        ))}
        {[art.low, art.high].map(({ text, at: [x, y], anchor }, index) => (
          <text key={index} x={x} y={y} textAnchor={anchor}>
            {text}
          </text>
        ))}
      </svg>
      <i className="nv-ti-now" />
      <i className="nv-ti-dot" />
    </div>
  );
}

/*
 * Draws the intro's map as one SVG in the units of `MAP`, from outlines and points that `trackArt`
 * has already worked out. Later shapes cover earlier ones: the wide track strokes, the pit lanes,
 * the sectors, the start mark, then the corners. Each sector path counts as 1 long with a dash of
 * 1, so moving the dash offset from 1 to 0 uncovers it, whatever its real length. The car is an
 * HTML element beside the SVG, so it doesn't share the SVG's units.
 */
import type { HasPart } from '../../../overlays/kit/norvane/useCardParts.ts';
import { type CornerLabel, MAP, type TrackArt } from './trackArt.ts';

interface Props {
  art: TrackArt;
  /** One a sector. */
  colours: readonly string[];
  has: HasPart<'trackIntro'>;
}

/** `useLapDrawing` draws the lap on it. */
export function TrackMap({ art, colours, has }: Props) {
  // The chequered mark is drawn around 0,0 and then moved here and turned. The words stay outside
  // that group, so they remain level.
  const [x, y] = art.sf;
  // Either part alone is enough to bring in the corners with their dot and line; `Corner` then
  // leaves out the text that is off.
  const hasNames = has('corners');
  const hasHeights = has('heights');
  return (
    <div className="nv-ti-map">
      <svg viewBox={`0 0 ${MAP.width} ${MAP.height}`} aria-hidden="true">
        <g fill="none" strokeLinecap="round" strokeLinejoin="round">
          <path d={art.full} stroke="#04070f" strokeWidth={22} opacity={0.9} />
          <path d={art.full} stroke="#ffffff" strokeWidth={16} opacity={0.12} />
          {has('pitLane') &&
            art.pit.map((lane) => (
              <path
                key={lane}
                d={lane}
                stroke="#ffc21a"
                strokeWidth={3}
                strokeDasharray="6 6"
                opacity={0.8}
              />
            ))}
          {/* A soft light around the line; a filter would cost in each frame. */}
          <path d={art.full} stroke="#ffffff" strokeWidth={13} opacity={0.14} />
          {art.secs.map((sector, index) => (
            <path
              key={sector}
              className="nv-ti-sector"
              d={sector}
              pathLength={1}
              strokeDasharray={1}
              stroke={colours[index]}
              strokeWidth={7}
            />
          ))}
        </g>
        <g transform={`translate(${x} ${y}) rotate(${art.sfRot})`}>
          <path d="M-16-5h32v10h-32z" fill="#ffffff" />
          <path d="M-16-5h8v5h-8zM0-5h8v5h-8zM-8 0h8v5h-8zM8 0h8v5h-8z" fill="#000000" />
        </g>
        <text className="nv-ti-start" x={x - 40} y={y + 30} textAnchor="end">
          START / FINISH
        </text>
        {(hasNames || hasHeights) &&
          art.labs.map((corner) => (
            <Corner key={corner.fraction} corner={corner} hasName={hasNames} hasHeight={hasHeights} />
          ))}
      </svg>
      {has('car') && <i className="nv-ti-car" />}
    </div>
  );
}

interface CornerProps {
  corner: CornerLabel;
  hasName: boolean;
  hasHeight: boolean;
}

function Corner({ corner, hasName, hasHeight }: CornerProps) {
  // A height of 0 is still written, as only null counts as unknown.
  const { name, fraction, at, label, anchor, heightM } = corner;
  // This is the baseline of the name. The line stops 6 below it for a label above the corner and
  // 18 above it otherwise: a corner at y 0 with its label at -30 gets a line to -24, with one at
  // 30 a line to 12.
  const [x, y] = label;
  return (
    <g className="nv-ti-corner" data-at={fraction}>
      <path d={`M${at[0]} ${at[1]}L${x} ${y < at[1] ? y + 6 : y - 18}`} stroke="#ffffff" opacity={0.5} />
      <circle cx={at[0]} cy={at[1]} r={6} fill="#ffffff" />
      {hasName && (
        <text x={x} y={y} textAnchor={anchor}>
          {name}
        </text>
      )}
      {hasHeight && heightM !== null && (
        <text className="is-soft" x={x} y={y + 17} textAnchor={anchor}>
          {Math.round(heightM)} M
        </text>
      )}
    </g>
  );
}

/*
 * Draws an SVG chart of fuel against laps: grid, axis and full-tank line, then a line with stop
 * captions for each strategy. FuelChart turns laps and litres into drawing units and hands both
 * scales down, while captionPlaces spreads the captions. `shown` is an index that the sheet's
 * strategies and `plots` share; it decides the painting order, the emphasis and which line is
 * drawn anew. A hook finds the rendered lines by class and data attribute and animates them when
 * the shown strategy or the visibility of the board changes.
 */
import { type RefObject, use, useEffect, useId, useRef } from 'react';
import type { PitStrategy, PitStrategySheet } from '#common/domain/scene/norvane/pitStrategy.ts';
import { polylinePath } from '#common/domain/trackProfile.ts';
import { clamp } from '#common/lib/clamp.ts';
import type { StrategyPlot } from '#common/race/strategyPlot.ts';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { isStillRender, motionReduced } from '../../../core/page/pageKind.ts';
import { drawStroke } from './drawStroke.ts';
import { captionPlaces, nvFig, nvFuelGrid, nvLapTicks, nvRgb } from './strategyModel.ts';

/** The plot lies within the drawing. */
const LEFT = 110;
const RIGHT = 1110;
const TOP = 90;
const FOOT = 590;
/** Of a caption, and from one to the next. */
const CAPTION = 170;
const CAPTION_STEP = CAPTION + 6;
/** As far as captions may leave the drawing at its sides. */
const BESIDE = 280;

interface Props {
  sheet: PitStrategySheet;
  /** One a strategy. */
  plots: readonly StrategyPlot[];
  /**
   * An index into `plots` and the sheet's strategies, not a count.
   */
  shown: number;
}

/** The fuel in the tank over the race, a line a strategy. */
export function FuelChart({ sheet, plots, shown }: Props) {
  const { laps, tankL, tankNote, strategies } = sheet;
  const chart = useRef<SVGSVGElement>(null);
  useDrawnLines(chart, shown);
  // Lap 0 lies at 110 and the last lap at 1110, so lap 30 of 60 is at 610. `laps` must be above 0.
  const x = (lap: number) => LEFT + (lap / laps) * (RIGHT - LEFT);
  // Turned round, as y grows downwards in a drawing: a full tank lies at 90, half a tank at 340,
  // an empty one at 590.
  const y = (litres: number) => FOOT - (litres / tankL) * (FOOT - TOP);
  // The one that stands out lies on top.
  const order = plots.map((_, index) => index).toSorted((a, b) => Number(a === shown) - Number(b === shown));
  // A caption wants to begin 10 left of its stop. The bounds are for its left edge, from -280 to
  // 1270, so that the last one ends at 1440. Each strategy is laid out by itself, so captions of
  // two strategies may still overlap.
  const captions = plots.map(({ marks }) =>
    captionPlaces(
      marks.map(({ lap }) => x(lap) - 10),
      CAPTION_STEP,
      [-BESIDE, 1160 + BESIDE - CAPTION],
    ),
  );
  // Captions of one strategy are 176 apart at least, so a gap below 170 in this common row comes
  // from two different strategies.
  const inRow = captions.flat().toSorted((a, b) => a - b);
  // Then only those of the strategy that stands out can be read.
  const isCrowded = inRow.some((at, index) => index > 0 && at - (inRow[index - 1] ?? 0) < CAPTION);
  // A blank note drops out here, else the joined words would end in a lone separator.
  const fullTank = ['FULL TANK', `${tankL.toFixed(1)} L`, tankNote.trim().toUpperCase()].filter(Boolean);
  return (
    <svg
      ref={chart}
      className={`nv-ps-chart ${isCrowded ? 'is-crowded' : ''}`}
      viewBox="0 0 1160 680"
      aria-hidden="true"
    >
      {nvFuelGrid(tankL).map((litres) => (
        <g key={litres}>
          <path d={`M${LEFT} ${y(litres)}H${RIGHT}`} stroke="#ffffff" opacity={0.07} />
          <text className="is-soft" x={94} y={y(litres) + 6} textAnchor="end">
            {litres} L
          </text>
        </g>
      ))}
      <path d={`M${LEFT} ${TOP}H${RIGHT}`} stroke="#ffffff" strokeDasharray="6 6" opacity={0.45} />
      <text x={94} y={TOP + 6} textAnchor="end">
        {nvFig(tankL)} L
      </text>
      {nvLapTicks(laps).map((lap) => (
        <g key={lap}>
          <path d={`M${x(lap)} ${FOOT}v8`} stroke="#ffffff" opacity={0.5} />
          <text className="is-soft" x={x(lap)} y={620} textAnchor="middle">
            {lap}
          </text>
        </g>
      ))}
      <text className="is-soft" x={(LEFT + RIGHT) / 2} y={654} textAnchor="middle">
        LAP
      </text>
      <path d={`M${LEFT} ${FOOT}H${RIGHT}`} stroke="#ffffff" strokeWidth={2} opacity={0.35} />
      {order.map((index) => {
        const [strategy, plot] = [strategies[index], plots[index]];
        // Both lists are read by the same index; without its partner a strategy can't be drawn.
        if (!strategy || !plot) return null;
        return (
          <Strategy
            key={index}
            index={index}
            strategy={strategy}
            plot={plot}
            captions={captions[index] ?? []}
            isShown={index === shown}
            x={x}
            y={y}
          />
        );
      })}
      <text className="is-soft nv-ps-full" x={RIGHT} y={TOP + 22} textAnchor="end">
        {fullTank.join(' · ')}
      </text>
    </svg>
  );
}

interface StrategyProps {
  index: number;
  strategy: PitStrategy;
  plot: StrategyPlot;
  /** Where the caption of each stop begins. */
  captions: readonly number[];
  isShown: boolean;
  x: (lap: number) => number;
  y: (litres: number) => number;
}

function Strategy({ index, strategy: { colour, stops }, plot, captions, isShown, x, y }: StrategyProps) {
  // A gradient is looked up by id in the whole document, so each strategy needs an id of its own.
  const id = useId();
  // A stop gives two points on one lap, such as [30, 25] and [30, 75], which makes the line rise
  // upright. The fill reuses this line and closes it along the foot of the chart.
  const line = polylinePath(plot.pts.map(([lap, litres]) => [x(lap), y(litres)]));
  return (
    <g className={`nv-ps-line ${isShown ? 'is-shown' : ''}`} style={{ color: colour }}>
      <linearGradient id={`nv-ps${id}`} x2="0" y2="1">
        <stop stopColor={colour} stopOpacity={0.28} />
        <stop offset="1" stopColor={colour} stopOpacity={0} />
      </linearGradient>
      <path d={`${line}V${FOOT}H${LEFT}Z`} fill={`url(#nv-ps${id})`} opacity={0.9} />
      <path
        className="nv-ps-fuel"
        data-strategy={index}
        d={line}
        style={{ filter: isShown ? `drop-shadow(0 0 8px rgba(${nvRgb(colour)},.6))` : undefined }}
      />
      {plot.marks.map(({ lap, before, after }, stop) => (
        <g key={lap}>
          <path
            d={`M${clamp(x(lap), (captions[stop] ?? 0) + 10, (captions[stop] ?? 0) + CAPTION - 10)} 66L${x(lap)} 80V${y(after) - 9}`}
            fill="none"
            stroke="currentColor"
            strokeWidth={1.5}
            strokeDasharray="4 4"
            opacity={0.55}
          />
          <circle cx={x(lap)} cy={y(before)} r={6} fill="currentColor" />
          <circle cx={x(lap)} cy={y(after)} r={7} fill="#0c0f13" stroke="currentColor" strokeWidth={3} />
          <StopCaption
            x={captions[stop] ?? 0}
            title={`STOP ${stop + 1} · LAP ${lap}`}
            // A tank takes no more than fits, whatever was planned.
            litres={after - before}
            sec={stops[stop]?.sec ?? 0}
          />
        </g>
      ))}
    </g>
  );
}

interface CaptionProps {
  x: number;
  title: string;
  litres: number;
  sec: number;
}

function StopCaption({ x, title, litres, sec }: CaptionProps) {
  // Figures of zero are left out, each by itself: "+50.0 L · 12.5 s", or "+50.0 L" alone where no
  // standing time is entered.
  const figures = [litres > 0 && `+${litres.toFixed(1)} L`, sec > 0 && `${sec.toFixed(1)} s`].filter(Boolean);
  return (
    <g className="nv-ps-caption">
      <rect
        x={x}
        y={14}
        width={CAPTION}
        height={52}
        rx={6}
        fill="#0c0f13"
        fillOpacity={0.94}
        stroke="currentColor"
        strokeOpacity={0.6}
      />
      <rect x={x} y={14} width={4} height={52} fill="currentColor" />
      <text className="nv-ps-stop" x={x + 14} y={36}>
        {title}
      </text>
      <text x={x + 14} y={57}>
        {figures.join(' · ')}
      </text>
    </g>
  );
}

/**
 * For the lines in the background, which are drawn only when the board comes into sight.
 */
const FIRST_SEC = 1.8;
/**
 * For the line that stands out, on that first drawing as well as on each later turn.
 */
const TURN_SEC = 1.6;

/** The lines are drawn when the board comes into sight, and the one that stands out each time that it does. */
function useDrawnLines(chart: RefObject<SVGSVGElement | null>, shown: number): void {
  const isUnseen = use(UnseenContext);
  // Whether the background lines have been drawn since the board came into sight. A ref, as no
  // render depends on it.
  const isDrawn = useRef(false);
  useEffect(() => {
    // Out of sight the mark is taken back, so the next showing draws every line again.
    if (isUnseen) isDrawn.current = false;
    if (isUnseen || isStillRender() || motionReduced()) return;
    for (const line of chart.current?.querySelectorAll<SVGPathElement>('.nv-ps-fuel') ?? []) {
      const isShown = line.dataset.strategy === String(shown);
      // On the first run in sight all lines pass; when `shown` changes later, only the new one
      // does.
      if (isShown || !isDrawn.current) drawStroke(line, isShown ? TURN_SEC : FIRST_SEC);
    }
    // Has to follow the loop, which still needs the old value for each line.
    isDrawn.current = true;
  }, [chart, shown, isUnseen]);
}

/*
 * Draws the outline of the track, the start line and a dot for every car that belongs on the map.
 * TrackMapElement finds the track's entry, and TrackMap reads the cars and turns their lap shares
 * into points, on the drawn path or on an oval. CarDot and FocusName move to those points through
 * useGliding. The points and the sizes must come from the same drawing, so both hang on whether
 * the geometry has metrics.
 */
import { use, useCallback, useMemo } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import { trackMapThickness } from '#common/document/format/limits.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { clamp } from '#common/lib/clamp.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { type BindingContext, carsOf } from '#common/race/dataPoints/context.ts';
import { useDriverCode } from '../../../core/drivers/useDriverCode.ts';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { contrastRatio } from '../../../core/theme/colour.ts';
import { isInPitsOnMap, isOnMap } from '../../../logic/trackMap/isOnMap.ts';
import { oval, ovalPoint, type Point } from '../../../logic/trackMap/ovalPoint.ts';
import { useTrackEntry } from '../../../logic/trackMap/trackData.ts';
import { useGliding } from '../../../logic/trackMap/useGliding.ts';
import { usePace } from '../../../logic/trackMap/usePace.ts';
import { useTrackGeometry } from '../../../logic/trackMap/useTrackGeometry.ts';
import { MotionSwitchContext } from '../contexts.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { tokenCss } from '../look/colourCss.ts';
import { useElementBox } from '../look/useElementBox.ts';
import './elements.css';
import { StandInContext } from '../StandInContext.ts';
import type { ElementProps } from './registry.ts';

/** In units of the drawing. */
const sizes = {
  track: { line: 14, dot: 30, ring: 44, number: 32, startLine: 40 },
  oval: { line: 2.5, dot: 7, ring: 10.5, number: 7.5, startLine: 6 },
} as const;

/** The track with all cars on it; an oval stands in for one that nobody has drawn. */
export function TrackMapElement(props: ElementProps<'trackMap'>) {
  const trackId = useLiveValue(['session'], ({ session }) => session?.trackId);
  const entry = useTrackEntry(trackId);
  // Undefined draws nothing at all, while null goes on to the map and ends in the oval.
  return entry === undefined ? null : <TrackMap {...props} entry={entry} />;
}

function TrackMap({ entry, ...props }: ElementProps<'trackMap'> & { entry: TrackEntry | null }) {
  const { el } = props;
  const { showCars, showNumbers, highlightFocused, thickness } = { ...elementDefaults.trackMap, ...el };
  const isUnseen = use(UnseenContext);
  // While nobody sees them the cars may stand. Once they are seen they are asked for anew.
  const readCars = useCallback((context: BindingContext) => carsOf(context), [isUnseen]);
  // Calling any two lists equal while unseen holds back the changes; otherwise a new array counts
  // as a change.
  const cars = useLiveValue(showCars ? ['standings'] : [], readCars, (a, b) => isUnseen || a === b);
  const geometry = useTrackGeometry(entry);
  const { box, layers } = useElementBox(props);
  const pace = usePace(cars);
  // With motion switched off the glide is 0, whatever the pace.
  const glide = use(MotionSwitchContext) ? pace : 0;

  // In the place of the built-in map it has the operator's line.
  const isStandIn = use(StandInContext)?.overlayKey === 'track-map';
  const look = useSceneValue((config) => (isStandIn ? config.trackMap : null));

  const focusedIdx = useLiveValue(
    highlightFocused || look?.showFocusName ? ['director'] : [],
    ({ director }) => director?.focusedCarIdx,
  );

  // While there are no metrics the entry's path is mounted but hidden, so that pathRef has its
  // node, and the oval is drawn instead. The group of cars has the viewBox as its key: a change of
  // drawing mounts the dots anew, and none glides over from the old coordinates.
  const { metrics, pathRef } = geometry;
  const size = sizes[metrics ? 'track' : 'oval'];
  // The element's thickness is a factor on the line of the drawing, held within its limits. Start
  // line and focus ring are derived from this width; the scene's own factor touches the outline
  // alone.
  const width = size.line * clamp(thickness, ...trackMapThickness);
  const ink = box.style.color ?? tokenCss('text');
  const codeOf = useDriverCode(look?.showFocusName === true);
  const focused = carByIdx(cars, focusedIdx);
  // Falsy when the scene doesn't ask for a name, when no car is in focus or when the code is
  // empty; the card is then left out.
  const name = look?.showFocusName && focused && codeOf(focused.driverName);
  // Falls back to the oval without metrics, and also where the geometry has no point for this
  // share of the lap.
  const pointAt = (lapPct: number) => (metrics && geometry.pointAtLapPct(lapPct)) || ovalPoint(lapPct);
  // The empty list leaves both ends undefined, and the line isn't drawn.
  const [from, to] = (metrics ? geometry.startFinishLine(size.startLine) : ovalStart) ?? [];
  return (
    <div
      {...box}
      className="track-map-el"
      style={{ ...box.style, color: ink }}
      data-testid={`trackmap-${el.id}`}
    >
      <svg viewBox={metrics?.viewBox ?? oval.viewBox} preserveAspectRatio="xMidYMid meet" aria-hidden>
        <g
          strokeWidth={width * (look?.thickness ?? 1)}
          stroke={(!box.style.color && look?.color) || undefined}
          opacity={look?.opacity}
        >
          {entry && <path ref={pathRef} d={entry.path} visibility={metrics ? undefined : 'hidden'} />}
          {!metrics && <ellipse cx={oval.centre.x} cy={oval.centre.y} rx={oval.radii.x} ry={oval.radii.y} />}
        </g>
        {from && to && (
          <line x1={from.x} y1={from.y} x2={to.x} y2={to.y} strokeWidth={1.2 * width} opacity={0.9} />
        )}
        <g key={metrics?.viewBox}>
          {inDrawingOrder(cars, focusedIdx).map((car) => (
            <CarDot
              key={car.carIdx}
              car={car}
              at={pointAt(car.lapDistPct)}
              glide={glide}
              size={size}
              ringWidth={highlightFocused && car.carIdx === focusedIdx ? 0.8 * width : 0}
              showNumber={showNumbers}
            />
          ))}
          {name && isOnMap(focused) && (
            <FocusName
              name={name}
              lapPct={focused.lapDistPct}
              at={pointAt(focused.lapDistPct)}
              glide={glide}
              size={size}
              scale={look.focusNameScale}
            />
          )}
        </g>
      </svg>
      {layers}
    </div>
  );
}

const top = oval.centre.y - oval.radii.y;
/**
 * The two ends lie 6 units above and below the top of the oval, which makes a line of 12 across
 * it.
 */
const ovalStart = [-1, 1].map((side) => ({ x: oval.centre.x, y: top + side * sizes.oval.startLine }));

/** The car in the picture lies on top. The others keep their order: one that is drawn anew would jump. */
function inDrawingOrder(
  cars: readonly StandingsCar[],
  focusedIdx: number | null | undefined,
): StandingsCar[] {
  // With car 3 in focus, cars 7, 3 and 5 are drawn as 5, 7, 3. Sorting by index keeps that order
  // steady when the standings change.
  const layer = ({ carIdx }: StandingsCar) => (carIdx === focusedIdx ? Number.POSITIVE_INFINITY : carIdx);
  // filter makes a new array, so sorting in place leaves the shared list of cars as it is.
  return cars.filter(isOnMap).sort((a, b) => layer(a) - layer(b));
}

interface DotProps {
  car: StandingsCar;
  at: Point;
  glide: number;
  size: (typeof sizes)[keyof typeof sizes];
  /** 0: not in focus. */
  ringWidth: number;
  showNumber: boolean;
}

function CarDot({ car, at, glide, size, ringWidth, showNumber }: DotProps) {
  const { ref, style } = useGliding(at, car.lapDistPct, glide);
  const { dot, ring, number } = size;
  // White on white has a contrast of 1 and counts as pale. A colour that gives no ratio is taken
  // as 21, the highest there is, and keeps the usual lettering.
  const isPale = useMemo(() => (contrastRatio('#ffffff', car.classColor) ?? 21) < 1.5, [car.classColor]);
  return (
    <g
      ref={ref}
      className="map-car"
      style={style}
      opacity={isInPitsOnMap(car) ? 0.45 : 1}
      data-map-car={car.carIdx}
    >
      {ringWidth > 0 && <circle r={ring} strokeWidth={ringWidth} />}
      <circle r={dot} fill={car.classColor} stroke="rgba(0,0,0,0.55)" strokeWidth={0.16 * dot} />
      {showNumber && (
        <text
          dy="0.35em"
          fontSize={number}
          strokeWidth={0.08 * number}
          // White can't be read on the white of a field without classes.
          style={isPale ? { fill: '#0c1016', stroke: 'none' } : undefined}
        >
          {car.carNumber}
        </text>
      )}
    </g>
  );
}

interface FocusNameProps extends Pick<DotProps, 'at' | 'glide' | 'size'> {
  name: string;
  lapPct: number;
  scale: number;
}

/** A card over the car in the picture. */
function FocusName({ name, lapPct, at, glide, size, scale }: FocusNameProps) {
  // With a number size of 32 and a scale of 1 the font is 32 and the card 54.4 high.
  const font = size.number * scale;
  const height = 1.7 * font;
  // The width is estimated from the number of characters, not measured: three of them at font 32
  // give 69.12 + 28.8 = 97.92.
  const width = name.length * 0.72 * font + 0.9 * font;
  // The point is the middle of the card, so half its height is added to the ring and a small gap:
  // 44 + 27.2 + 11.2 = 82.4 units above the car. Room for the ring is kept even when none is
  // drawn.
  const above = { x: at.x, y: at.y - (size.ring + height / 2 + 0.35 * font) };
  const { ref, style } = useGliding(above, lapPct, glide);
  return (
    <g ref={ref} className="map-name" style={style} data-map-focus-name={name}>
      <rect
        x={-width / 2}
        y={-height / 2}
        width={width}
        height={height}
        rx={height / 4}
        strokeWidth={0.08 * font}
      />
      <text dy="0.34em" fontSize={1.05 * font}>
        {name}
      </text>
    </g>
  );
}

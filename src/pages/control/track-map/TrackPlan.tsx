/*
 * Draws the track as an SVG with a dot for each car that is on the map, and sends a director
 * command when a dot is pressed. The measured element and the box of the track give a frame, from
 * which `px()` turns screen sizes into units of the drawing for lines, letters and dots. Without
 * `metrics` an oval replaces the outline, the start line and the places of the cars together,
 * while a known path stays in the page, hidden. Which car is marked comes from the director topic,
 * not from the press.
 */
import { useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { useDriverCode } from '../../core/drivers/useDriverCode.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useArrowKeys } from '../../core/ui/useArrowKeys.ts';
import { isInPitsOnMap, isOnMap } from '../../logic/trackMap/isOnMap.ts';
import { oval, ovalPoint, type Point } from '../../logic/trackMap/ovalPoint.ts';
import { useTrackEntry } from '../../logic/trackMap/trackData.ts';
import { usePace } from '../../logic/trackMap/usePace.ts';
import { useTrackGeometry } from '../../logic/trackMap/useTrackGeometry.ts';
import { useElementSize } from '../monitor/useElementSize.ts';
import { CornerLabels } from './CornerLabels.tsx';
import { type CarPlace, carsWithNames } from './carsWithNames.ts';
import { mapFrame } from './mapFrame.ts';
import type { TrackCorners } from './useTrackCorners.ts';

/** In px: a narrower map has no letters and smaller dots, but while its corners are edited. */
const WIDE_FROM = 420;
/**
 * Radius of a dot and space around the track, in px before the zoom.
 */
const sizes = {
  wide: { dot: 10, margin: 34 },
  narrow: { dot: 8.5, margin: 13 },
} as const;

/** Numbers can be read on it, and it can be seen on light and on dark ground. */
const NO_CLASS = '#b8bec6';
/** Of dots and letters in a large panel. */
const MOST_ZOOM = 1.6;
/**
 * Stands for "no names" on a map too narrow for them.
 */
const nobody: ReadonlySet<number> = new Set();

/**
 * Has the shape of what `getBBox` returns, so `mapFrame` can take either. A centre at 500 with a
 * radius of 300 starts at 200 and is 600 wide.
 */
const ovalBox = {
  x: oval.centre.x - oval.radii.x,
  y: oval.centre.y - oval.radii.y,
  width: 2 * oval.radii.x,
  height: 2 * oval.radii.y,
};

interface Props {
  cars: readonly StandingsCar[];
  corners: TrackCorners;
  isEditing: boolean;
}

/** The track with its cars; an oval stands in for one that nobody has drawn. A press brings a car into the picture. */
export function TrackPlan({ cars, corners, isEditing }: Props) {
  const t = useTranslate();
  const trackId = useTopic('session', (session) => session.trackId);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const look = useSceneValue((config) => config.trackMap);
  const entry = useTrackEntry(trackId);
  const { metrics, pathRef, pointAtLapPct, startFinishLine } = useTrackGeometry(entry);
  // State and not only a ref, so that the arrival of the element causes a render in which it can
  // be measured. The ref below holds the same element for the arrow keys.
  const [room, setRoom] = useState<HTMLElement | null>(null);
  const size = useElementSize(room);
  const carsAt = useRef<HTMLDivElement>(null);
  const glide = usePace(cars);
  const arrowKeys = useArrowKeys(carsAt, 'both', '[data-roving]');

  // Corners can only be dragged by their letters.
  const hasLetters = isEditing || size.width >= WIDE_FROM;
  const { dot, margin } = hasLetters ? sizes.wide : sizes.narrow;
  // On the first render the path isn't in the page yet, so the ref is empty and the oval's box is
  // used.
  const track = (metrics && pathRef.current?.getBBox()) || ovalBox;
  // The tighter side decides: 900 by 480 px gives 1.2, 1500 by 1000 is held at 1.6, and anything
  // below 600 by 400 stays at 1.
  const zoom = clamp(Math.min(size.width / 600, size.height / 400), 1, MOST_ZOOM);
  const frame = mapFrame(track, size, margin * zoom);
  // With a zoom of 1.2 and two units to the px, `px(5)` is 12. Until there is a frame, one unit
  // counts as one px.
  const px = (count: number) => count * zoom * (frame?.px ?? 1);
  // Gives a point in any case, so each shown car has a place. The corner labels use
  // `pointAtLapPct` itself and are left out where it has none.
  const pointAt = (lapPct: number) => (metrics && pointAtLapPct(lapPct)) || ovalPoint(lapPct);
  const [from, to] = (metrics ? startFinishLine(px(9)) : ovalLine(px(9))) ?? [];

  const shown = cars.filter(isOnMap);
  // A new array at each render, which is why the drawing below may sort it in place.
  const places = shown.map((car) => ({ car, at: pointAt(car.lapDistPct) }));
  // Asks for the width and not for `hasLetters`: editing brings corner letters to a narrow map,
  // but no drivers' names. The scale is part of the unit, so larger names claim more room; at 1.5
  // a width of 28 px counts as 42.
  const named =
    size.width >= WIDE_FROM ? carsWithNames(places, focusedIdx, px(1) * look.driverNameScale) : nobody;
  const codeOf = useDriverCode(named.size > 0);

  // Made once and put in one of two places. Later elements of an SVG lie on top, so the labels go
  // under the cars normally, and over them while editing, where a dot would otherwise take the
  // press.
  const labels = metrics && hasLetters && (
    <CornerLabels
      corners={corners}
      pointAt={pointAtLapPct}
      px={px(1)}
      font={look.cornerFontSize / 2}
      isEditing={isEditing}
    />
  );

  const thickness = look.controlThickness ?? look.thickness;
  const line = { fill: 'none', strokeLinejoin: 'round' } as const;
  return (
    <div
      className={`tm-plan ${look.invert ? 'inverted' : ''}`}
      ref={(element) => {
        setRoom(element);
        carsAt.current = element;
      }}
      role="toolbar"
      aria-label={t('control.dock.panel.trackMap')}
      {...arrowKeys}
    >
      {/* biome-ignore lint/a11y/noSvgWithoutTitle: the toolbar names it; a title would be its tip everywhere. */}
      <svg viewBox={frame?.viewBox}>
        <g
          {...line}
          className="tm-track"
          style={{ stroke: look.controlColor || look.color || undefined }}
          strokeWidth={px(8 * thickness)}
          opacity={look.controlOpacity ?? look.opacity}
        >
          {entry && <path ref={pathRef} d={entry.path} visibility={metrics ? undefined : 'hidden'} />}
          {!metrics && <ellipse cx={oval.centre.x} cy={oval.centre.y} rx={oval.radii.x} ry={oval.radii.y} />}
        </g>
        <g {...line} className="tm-core" strokeWidth={px(5 * thickness)}>
          {metrics && entry ? (
            <path d={entry.path} />
          ) : (
            <ellipse cx={oval.centre.x} cy={oval.centre.y} rx={oval.radii.x} ry={oval.radii.y} />
          )}
        </g>
        {from && to && (
          <line className="tm-line" x1={from.x} y1={from.y} x2={to.x} y2={to.y} strokeWidth={px(3)} />
        )}
        {!isEditing && labels}
        {/* Another frame is no movement of the cars. */}
        <g key={frame?.viewBox} className="tm-cars" style={{ '--glide': `${glide}s` } as object}>
          {places.sort(inDrawingOrder(focusedIdx)).map(({ car, at }) => (
            <CarDot
              key={car.carIdx}
              car={car}
              at={at}
              px={px(1)}
              radius={dot}
              isOnAir={car.carIdx === focusedIdx}
              name={named.has(car.carIdx) ? codeOf(car.driverName) : ''}
              nameScale={look.driverNameScale}
            />
          ))}
        </g>
        {isEditing && labels}
      </svg>
    </div>
  );
}

/**
 * An upright stroke through the start of the lap, reaching `half` units up and down: around y 100
 * with 9 it runs from 91 to 109.
 */
function ovalLine(half: number): readonly [Point, Point] {
  const { x, y } = ovalPoint(0);
  return [
    { x, y: y - half },
    { x, y: y + half },
  ];
}

/** The car in the picture lies on top. The others keep their order: one that is drawn anew would jump. */
function inDrawingOrder(focusedIdx: number | null) {
  // Cars 7, 3 and 5 with 5 in the picture are drawn as 3, 7, 5. The index is used because, unlike
  // the position, it doesn't change when cars overtake.
  const layer = ({ carIdx }: StandingsCar) => (carIdx === focusedIdx ? Number.POSITIVE_INFINITY : carIdx);
  return (a: CarPlace, b: CarPlace) => layer(a.car) - layer(b.car);
}

interface DotProps {
  car: StandingsCar;
  at: Point;
  /** Units of the drawing in one px; all other sizes are in px. */
  px: number;
  radius: number;
  isOnAir: boolean;
  /** Blank where it has no room. */
  name: string;
  /**
   * Applies to the name alone; dot and number keep their size.
   */
  nameScale: number;
}

function CarDot({ car, at, px, radius, isOnAir, name, nameScale }: DotProps) {
  const { carNumber, driverName, className, classColor } = car;
  const t = useTranslate();
  // Also sets how far down the name stands: at scale 1 and radius 10 its baseline is at 20.9, or
  // 25.9 on air, where the ring needs room.
  const nameFont = 11 * nameScale;
  // Used by mouse and keyboard alike. It changes nothing here; `isOnAir` follows once the director
  // topic names the car.
  const focus = () => sendDirectorCommand('focus-number', { n: carNumber, ci: car.carIdx });
  // The group is moved to the car and scaled by `px`, so what is inside is measured in px from the
  // middle of the dot.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a drawing has no buttons.
    <g
      role="button"
      data-roving
      tabIndex={-1}
      className={`tm-car ${isInPitsOnMap(car) ? 'pit' : ''} ${isOnAir ? 'air' : ''}`}
      style={{ transform: `translate(${at.x.toFixed(1)}px, ${at.y.toFixed(1)}px) scale(${px.toFixed(4)})` }}
      aria-label={t('control.trackmap.focus', { n: carNumber, driver: driverName })}
      aria-pressed={isOnAir}
      onClick={focus}
      onKeyDown={(event) => {
        // A `g` has no keys of its own as a button has. Others pass through to the toolbar, which
        // handles the arrows.
        if (event.key !== 'Enter' && event.key !== ' ') return;
        // Keeps the space bar from scrolling the page.
        event.preventDefault();
        focus();
      }}
    >
      <title>{`#${carNumber} ${driverName}`}</title>
      {isOnAir && <circle className="tm-ring" r={radius + 5} />}
      <circle
        className="tm-dot"
        r={radius}
        style={{ '--cls': className ? classColor : NO_CLASS } as object}
      />
      <text className={`tm-number ${carNumber.length > 2 ? 'long' : ''}`} y={4}>
        {carNumber}
      </text>
      {name && (
        <text className="tm-name" y={radius + (isOnAir ? 6 : 1) + nameFont * 0.9} fontSize={nameFont}>
          {name}
        </text>
      )}
    </g>
  );
}

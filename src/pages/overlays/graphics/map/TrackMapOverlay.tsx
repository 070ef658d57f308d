/*
 * Draws the cars as gliding dots on the outline of the current track, or on an oval when there is
 * no drawing. The standings are first cut down to the few values a dot needs, so that other
 * changes in them cause no new render. Lap fractions then become points, either on the measured
 * path or on the oval, and the dots and the name label glide to them at one common pace. The map
 * appears only when there are cars and the search for the track has ended.
 */
import './trackMap.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, memo, use } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { useDriverCode } from '../../../core/drivers/useDriverCode.ts';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { isInPitsOnMap, isOnMap } from '../../../logic/trackMap/isOnMap.ts';
import { oval, ovalPoint, type Point } from '../../../logic/trackMap/ovalPoint.ts';
import { useTrackEntry } from '../../../logic/trackMap/trackData.ts';
import { useGliding } from '../../../logic/trackMap/useGliding.ts';
import { usePace } from '../../../logic/trackMap/usePace.ts';
import { type Line, useTrackGeometry } from '../../../logic/trackMap/useTrackGeometry.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { labelBox } from './labelBox.ts';

/** In units of what they are drawn on. */
const sizes = {
  track: { dot: 32, ring: 46, rim: 5, number: 34, unit: 1 },
  oval: { dot: 9, ring: 13, rim: 1.5, number: 9, unit: 0.28 },
} as const;
type Sizes = (typeof sizes)[keyof typeof sizes];

/**
 * Upright through (200, 35), the top of the oval, where a lap begins.
 */
const ovalStart: Line = [
  { x: 200, y: 26 },
  { x: 200, y: 44 },
];
/**
 * One array for all renders, so that missing standings don't hand on a new reference each time.
 */
const noCars: readonly MapCar[] = [];

/**
 * What is left out here may change in the standings without waking the map.
 */
interface MapCar
  extends Pick<StandingsCar, 'carIdx' | 'lapDistPct' | 'classColor' | 'carNumber' | 'driverName'> {
  isInPits: boolean;
}

/** Where everybody is on the track. */
export function TrackMapOverlay() {
  useSceneClass();
  const isUnseen = use(UnseenContext);
  // While nobody sees them the cars may stand. It asks for its place on the screen only with cars.
  const areSame = (a: readonly MapCar[], b: readonly MapCar[]) =>
    (isUnseen && a.length > 0 && b.length > 0) || equal(a, b);
  // `mapCars` makes new objects on each call, so they are compared by content. A change between no
  // cars and some cars counts even while unseen, because it decides whether the map is there at
  // all.
  const cars = useTopic('standings', (standings) => mapCars(standings.cars), areSame) ?? noCars;
  // The oval stands in for a track that nobody has drawn, not for one that is on its way.
  const track = useTrackEntry(useTopic('session', ({ trackId }) => trackId));
  const scene = useSceneMotion();
  const fade = scene.transition({ duration: 0.2 });
  return (
    <AnimatePresence>
      {cars.length > 0 && track !== undefined && (
        <motion.div
          className="tmo-home"
          initial={{ opacity: 0 }}
          animate={{ opacity: 1 }}
          exit={{ opacity: 0 }}
          transition={fade}
        >
          <TrackMap cars={cars} entry={track} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Others would stand on the start line. */
function mapCars(cars: readonly StandingsCar[]): readonly MapCar[] {
  return cars.filter(isOnMap).map((car) => {
    // The pit question needs fields of the full car that are dropped here, so it is answered
    // before they go.
    const { carIdx, lapDistPct, classColor, carNumber, driverName } = car;
    return { carIdx, lapDistPct, isInPits: isInPitsOnMap(car), classColor, carNumber, driverName };
  });
}

/**
 * Expects a settled `entry`: null means that there is no drawing. With an entry the oval is still
 * shown until `metrics` are there, and then road, sizes, start line and points change over
 * together.
 */
function TrackMap({ cars, entry }: { cars: readonly MapCar[]; entry: TrackEntry | null }) {
  const settings = useSceneValue(({ trackMap }) => trackMap, equal);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const { pathRef, metrics, pointAtLapPct, startFinishLine } = useTrackGeometry(entry);
  const raceFlag = useRaceFlag();
  const classStyle = useClassStyle();
  const isReal = metrics !== null;
  const size = isReal ? sizes.track : sizes.oval;
  // Also falls back to the oval if the path yields no point for this lap fraction.
  const pointOf = ({ lapDistPct }: MapCar) => (isReal && pointAtLapPct(lapDistPct)) || ovalPoint(lapDistPct);
  const codeOf = useDriverCode(settings.showFocusName);
  // Undefined when the focused car isn't on the map; then there is neither ring nor label.
  const followed = cars.find(({ carIdx }) => carIdx === focusedIdx);
  const name = followed && settings.showFocusName && codeOf(followed.driverName);
  // Who changes places must not change the order of the dots, or they would lose their way; the followed one lies on top.
  const others = cars.filter((car) => car !== followed).toSorted((a, b) => a.carIdx - b.carIdx);
  const start = isReal ? startFinishLine(42) : ovalStart;
  // The followed dot and its label get the same value, so they don't drift apart on the way.
  const glide = usePace(cars);
  // The stylesheet reads these. Without a colour in the settings the property is left out
  // altogether instead of being set empty, so a fallback in the styles can apply.
  const style = {
    '--unit': size.unit,
    '--tmap-opacity': settings.opacity,
    '--tmap-thickness': settings.thickness,
    ...(settings.color && { '--tmap-color': settings.color }),
  } as CSSProperties;
  // SVG paints in document order: road, start line, dots, then the label on top. The measuring
  // path must be drawn whenever there is an entry, even while the oval is showing, since `pathRef`
  // needs an element to measure before `metrics` can exist.
  return (
    <div className={settings.invert ? 'tmo tmo-invert' : 'tmo'} style={style} data-race-flag={raceFlag}>
      <svg
        viewBox={metrics ? closeBox(metrics.viewBox) : oval.viewBox}
        preserveAspectRatio="xMidYMid meet"
        aria-hidden="true"
      >
        {entry && <path ref={pathRef} className="tmo-measure" d={entry.path} />}
        <g className="tmo-road">
          {['tmo-shade', 'tmo-band', 'tmo-way'].map((layer) =>
            isReal && entry ? (
              <path key={layer} className={layer} d={entry.path} />
            ) : (
              <ellipse
                key={layer}
                className={layer}
                cx={oval.centre.x}
                cy={oval.centre.y}
                rx={oval.radii.x}
                ry={oval.radii.y}
              />
            ),
          )}
        </g>
        {start && (
          <line className="tmo-start" x1={start[0].x} y1={start[0].y} x2={start[1].x} y2={start[1].y} />
        )}
        {/* Another drawing is no movement of the cars. */}
        <g key={metrics?.viewBox}>
          {[...others, ...(followed ? [followed] : [])].map((car) => (
            <Dot
              key={car.carIdx}
              car={car}
              at={pointOf(car)}
              size={size}
              isFollowed={car === followed}
              classStyle={classStyle(car.classColor)}
              glide={glide}
            />
          ))}
          {followed && name && (
            <Label
              name={name}
              lapPct={followed.lapDistPct}
              at={pointOf(followed)}
              glide={glide}
              size={size}
              scale={settings.focusNameScale}
            />
          )}
        </g>
      </svg>
    </div>
  );
}

interface DotProps {
  car: MapCar;
  at: Point;
  size: Sizes;
  isFollowed: boolean;
  classStyle: CSSProperties;
  /**
   * Comes from `usePace` and is shared by all dots.
   */
  glide: number;
}

/**
 * Compared by content, because points and styles can be new objects with the same values. A dot
 * whose car, point and pace are unchanged isn't rendered again.
 */
const Dot = memo(function Dot({ car, at, size, isFollowed, classStyle, glide }: DotProps) {
  const { ref, style } = useGliding(at, car.lapDistPct, glide);
  // Both marks can apply at once; with neither, the trim below leaves just `tmo-car`.
  const marks = [isFollowed && 'focused', car.isInPits && 'pit'].filter(Boolean).join(' ');
  // The gliding style comes last, so it wins over the class style.
  return (
    <g ref={ref} className={`tmo-car ${marks}`.trim()} style={{ ...classStyle, ...style }}>
      {isFollowed && <circle className="tmo-ring" r={size.ring} strokeWidth={size.rim} />}
      <circle className="tmo-dot" r={size.dot} strokeWidth={size.rim} />
      <text fontSize={size.number}>{car.carNumber}</text>
    </g>
  );
}, equal);

interface LabelProps extends Pick<DotProps, 'at' | 'size' | 'glide'> {
  name: string;
  lapPct: number;
  scale: number;
}

/**
 * Glides with the same lap fraction and pace as the dot beneath it. The box is drawn around the
 * origin of its group, so moving the group moves box and text together.
 */
function Label({ name, lapPct, at, size, scale, glide }: LabelProps) {
  const { width, height, rise, font } = labelBox(name, size, scale);
  // In SVG y grows downwards, so subtracting `rise` lifts the label. With number 34, ring 46 and
  // scale 1.8 it stands 119.44 units above the car.
  const { ref, style } = useGliding({ x: at.x, y: at.y - rise }, lapPct, glide);
  return (
    <g ref={ref} className="tmo-car tmo-label" style={style}>
      <rect
        x={-width / 2}
        y={-height / 2}
        width={width}
        height={height}
        rx={height / 4}
        strokeWidth={size.rim}
      />
      <text fontSize={font}>{name}</text>
    </g>
  );
}

/** The measured box leaves more room round the track than the road needs; labels may stand outside. */
function closeBox(viewBox: string): string {
  // Takes the spare off all four sides: "0 0 1000 800" becomes "78 78 844 644". Width and height
  // must be more than twice the spare, or the box would have no area.
  const [x = 0, y = 0, width = 0, height = 0] = viewBox.split(' ').map(Number);
  return `${x + SPARE} ${y + SPARE} ${width - 2 * SPARE} ${height - 2 * SPARE}`;
}
/**
 * In units of the track drawing. It may stand below its use because `closeBox` runs only at render
 * time, after the module has loaded.
 */
const SPARE = 78;

import './trackMap.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, memo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDriverName } from '#common/race/driverNames.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { oval, ovalPoint, type Point } from '../../../logic/trackMap/ovalPoint.ts';
import { useTrackEntry } from '../../../logic/trackMap/trackData.ts';
import { JUMP_LAPS, useGlide } from '../../../logic/trackMap/useGlide.ts';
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

const ovalStart: Line = [
  { x: 200, y: 26 },
  { x: 200, y: 44 },
];
const noCars: readonly MapCar[] = [];

type MapCar = Pick<
  StandingsCar,
  'carIdx' | 'lapDistPct' | 'onPitRoad' | 'classColor' | 'carNumber' | 'driverName'
>;

/** Where everybody is on the track. */
export function TrackMapOverlay() {
  useSceneClass();
  const cars = useTopic('standings', (standings) => mapCars(standings.cars), equal) ?? noCars;
  const scene = useSceneMotion();
  const fade = scene.transition({ duration: 0.2 });
  return (
    <AnimatePresence>
      {cars.length > 0 && (
        <motion.div
          className="tmo-home"
          initial={{ opacity: 0 }}
          animate={{ opacity: 1 }}
          exit={{ opacity: 0 }}
          transition={fade}
        >
          <TrackMap cars={cars} />
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** A parked car has no place on the lap: it would stand on the start line. */
function mapCars(cars: readonly StandingsCar[]): readonly MapCar[] {
  return cars
    .filter(({ trackLoc }) => trackLoc !== 'not-in-world')
    .map(({ carIdx, lapDistPct, onPitRoad, classColor, carNumber, driverName }) => ({
      carIdx,
      lapDistPct,
      onPitRoad,
      classColor,
      carNumber,
      driverName,
    }));
}

function TrackMap({ cars }: { cars: readonly MapCar[] }) {
  const settings = useSceneValue(({ trackMap }) => trackMap, equal);
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const entry = useTrackEntry(useTopic('session', ({ trackId }) => trackId));
  const { pathRef, metrics, pointAtLapPct, startFinishLine } = useTrackGeometry(entry);
  const raceFlag = useRaceFlag();
  const isReal = metrics !== null;
  const size = isReal ? sizes.track : sizes.oval;
  const pointOf = ({ lapDistPct }: MapCar) => (isReal && pointAtLapPct(lapDistPct)) || ovalPoint(lapDistPct);
  const followed = cars.find(({ carIdx }) => carIdx === focusedIdx);
  // Who changes places must not change the order of the dots, or they would lose their way; the followed one lies on top.
  const others = cars.filter((car) => car !== followed).toSorted((a, b) => a.carIdx - b.carIdx);
  const start = isReal ? startFinishLine(42) : ovalStart;
  const glide = useGlide(cars);
  const style = {
    '--unit': size.unit,
    ...glide,
    '--tmap-opacity': settings.opacity,
    '--tmap-thickness': settings.thickness,
    ...(settings.color && { '--tmap-color': settings.color }),
  } as CSSProperties;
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
        {[...others, ...(followed ? [followed] : [])].map((car) => (
          <Dot key={car.carIdx} car={car} at={pointOf(car)} size={size} isFollowed={car === followed} />
        ))}
        {followed && settings.showFocusName && (
          <Label
            name={formatDriverName(followed.driverName, 'surname3')}
            at={pointOf(followed)}
            size={size}
            scale={settings.focusNameScale}
          />
        )}
      </svg>
    </div>
  );
}

interface DotProps {
  car: MapCar;
  at: Point;
  size: Sizes;
  isFollowed: boolean;
}

const Dot = memo(function Dot({ car, at, size, isFollowed }: DotProps) {
  const isJump = useJump(car.lapDistPct);
  const classStyle = useClassStyle();
  const marks = [isFollowed && 'focused', car.onPitRoad && 'pit'].filter(Boolean).join(' ');
  return (
    <g
      className={`tmo-car ${marks}`.trim()}
      style={{
        ...classStyle(car.classColor),
        transform: `translate(${at.x.toFixed(1)}px, ${at.y.toFixed(1)}px)`,
        ...(isJump && { transition: 'none' }),
      }}
    >
      {isFollowed && <circle className="tmo-ring" r={size.ring} strokeWidth={size.rim} />}
      <circle className="tmo-dot" r={size.dot} strokeWidth={size.rim} />
      <text fontSize={size.number}>{car.carNumber}</text>
    </g>
  );
}, equal);

function useJump(lapPct: number): boolean {
  const [seen, setSeen] = useState({ lapPct, isJump: true });
  if (seen.lapPct === lapPct) return seen.isJump;
  const way = Math.abs(lapPct - seen.lapPct) % 1;
  const isJump = Math.min(way, 1 - way) > JUMP_LAPS;
  setSeen({ lapPct, isJump });
  return isJump;
}

function Label({ name, at, size, scale }: { name: string; at: Point; size: Sizes; scale: number }) {
  if (!name) return null;
  const { width, height, rise, font } = labelBox(name, size, scale);
  return (
    <g
      className="tmo-car tmo-label"
      style={{ transform: `translate(${at.x.toFixed(1)}px, ${(at.y - rise).toFixed(1)}px)` }}
    >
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
  const [x = 0, y = 0, width = 0, height = 0] = viewBox.split(' ').map(Number);
  return `${x + SPARE} ${y + SPARE} ${width - 2 * SPARE} ${height - 2 * SPARE}`;
}
const SPARE = 78;

/*
 * Puts together the small parts of the Norvane cards: the series mark and the rings in the head,
 * then up to three rows with a sign and a driver's name from the standings. Without standings only
 * the head is drawn.
 */
import { useTopic } from '../../core/live/topicHooks.ts';
import { NvStopwatchIcon, NvTriangle } from '../../overlays/kit/norvane/NvIcons.tsx';
import { NvName } from '../../overlays/kit/norvane/NvName.tsx';
import { NvTopoRings } from '../../overlays/kit/norvane/NvTopoRings.tsx';
import { SeriesMark } from '../../overlays/kit/norvane/SeriesMark.tsx';

/**
 * The accent is spelled exactly as it occurs in the name.
 */
const series = { name: 'NORVANE TOURING', accent: 'TOURING' };

/** What the cards of the Norvane set are made of. */
export function Norvane() {
  const cars = useTopic('standings', (payload) => payload.cars.slice(0, 3)) ?? [];
  // The index picks the sign, so that each form is seen: the first car gets the stopwatch, the
  // second a triangle with up true, and the third one with up false.
  return (
    <div className="air-card kit-signs">
      <div className="air-head">
        <SeriesMark series={series} as="b" fit={{ chars: 11, px: 36 }} />
        <svg viewBox="0 0 360 230" height={52} aria-hidden="true">
          <NvTopoRings cx={180} cy={115} n={7} step={13} seed={2.1} />
        </svg>
      </div>
      {cars.map((car, index) => (
        <div key={car.carIdx} className="air-solid">
          {index === 0 ? <NvStopwatchIcon /> : <NvTriangle up={index === 1} large />}
          <span>
            <NvName name={car.driverName} />
          </span>
        </div>
      ))}
    </div>
  );
}

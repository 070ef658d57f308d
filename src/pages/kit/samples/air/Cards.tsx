/*
 * Draws two cards from the "standings" topic, one about a single car and one about a pair. The
 * first two cars of the list are picked once at the top and handed down, so the parts below hold
 * no state and read only their props. Class colour and the figures for fitting a name go to the
 * styles as custom properties.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import { initialDotSurname } from '../../../core/lib/names.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lapOf } from './Tower.tsx';

/** Cards about one car or two: position, plate, name, value. */
export function Cards() {
  // The hook comes before the early return, so it runs on each render. With no cars yet the list
  // is empty, and nothing is drawn.
  const cars = useTopic('standings', (payload) => payload.cars) ?? [];
  const [first, second] = cars;
  if (!first || !second) return null;
  return (
    <div className="kit-cards">
      <DriverCard car={second} />
      <Battle ahead={first} behind={second} />
    </div>
  );
}

function DriverCard({ car }: { car: StandingsCar }) {
  return (
    <div className="air-card kit-driver" style={{ '--cls': car.classColor } as CSSProperties}>
      <div className="air-big air-point kit-driver-pos">
        <small>P</small>
        {car.position}
      </div>
      <div className="air-solid kit-driver-id">
        <span className="kit-driver-name">
          <span className="air-name" style={nameStyle(car.driverName, 420, 47)}>
            {car.driverName}
          </span>
        </span>
        <span className="air-note">{car.team}</span>
      </div>
      <div className="kit-driver-plate">
        <span className="air-plate">{car.carNumber}</span>
      </div>
      <div className="air-head air-cells kit-driver-stats">
        {[
          ['Best', lapOf(car.bestLapTimeSec)],
          ['Last', lapOf(car.lastLapTimeSec)],
          ['Stops', String(car.pitStopCount ?? 0)],
        ].map(([label, value]) => (
          <div key={label}>
            <span className="air-note">{label}</span>
            <b className="air-big">{value}</b>
          </div>
        ))}
      </div>
    </div>
  );
}

/**
 * Only the cars and the place come from the data: with P1 ahead the header says "for P1". The gap
 * and the value of the line are fixed at 0.4.
 */
function Battle({ ahead, behind }: { ahead: StandingsCar; behind: StandingsCar }) {
  return (
    <div className="air-card kit-battle">
      <header className="air-head air-say">
        <span>Battle</span>
        <span>for P{ahead.position}</span>
      </header>
      <div className="air-solid kit-battle-body">
        <div>
          <BattleRow car={ahead} />
          <div className="air-line" style={{ '--v': 0.4 } as CSSProperties}>
            <i />
          </div>
          <BattleRow car={behind} />
        </div>
        <div className="air-big kit-battle-gap">
          0.4<small>s</small>
        </div>
      </div>
    </div>
  );
}

function BattleRow({ car }: { car: StandingsCar }) {
  // Measured and drawn in the same short form, so the length fits the text on show.
  const name = initialDotSurname(car.driverName);
  return (
    <div className="kit-battle-row" style={{ '--cls': car.classColor } as CSSProperties}>
      <span className="air-plate">{car.carNumber}</span>
      <span className="air-name" style={nameStyle(name, 270, 29)}>
        {name}
      </span>
    </div>
  );
}

/**
 * React adds no unit to custom properties, so these arrive as plain numbers: a driver's name of 12
 * characters gives 12, 420 and 47.
 */
function nameStyle(name: string, room: number, size: number): CSSProperties {
  return { '--len': name.length, '--room': room, '--size': size } as CSSProperties;
}

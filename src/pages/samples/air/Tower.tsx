/*
 * Draws a sample timing tower from the live standings, with a fixed head and progress line above
 * rows for the first sixteen cars. Looks go by place in the list and not by what a car is doing,
 * so the fifth row reads PIT and the eighth DNF whatever the race says. The outer component reads
 * the topic and hands each row its car and state; the rows keep nothing of their own.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { initialDotSurname } from '../../core/drivers/names.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { formatInterval } from '../../logic/race/gapText.ts';
import { PositionText } from '../../overlays/kit/PositionText.tsx';

/** The states that a row can be in, given to the first cars so that all of them show. */
const states = ['', 'is-followed', 'is-up', 'is-down', 'is-pit', 'is-fastest', '', 'is-out'];
/** Px that the columns leave for the name. */
const nameRoom = 206;

/** A timing tower: head, counting line, rows in every state. */
export function Tower() {
  // Until the topic gives a value this is an empty list, so the head still draws and "No cars"
  // stands where the rows would be.
  const cars = useTopic('standings', (payload) => payload.cars) ?? [];
  // Counts over the whole field, not just the sixteen cars drawn. With one class or none the
  // attribute below is set to an empty string, which puts it on the element; with two or more,
  // undefined makes React leave it out.
  const classes = new Set(cars.map((car) => car.className)).size;
  return (
    <div className="air-card kit-tower" data-hide-class={classes > 1 ? undefined : ''}>
      <header className="air-head kit-tower-head">
        <div className="air-say">
          Race
          <small className="air-note">Sprint 2</small>
        </div>
        <div className="air-big">
          <small className="air-say">Lap</small>18<em>/42</em>
        </div>
      </header>
      <div className="air-line has-end" style={{ '--v': 0.42 } as CSSProperties}>
        <i />
      </div>
      <div className="air-rows">
        {cars.slice(0, 16).map((car, index) => (
          <TowerRow key={car.carIdx} car={car} state={states[index] ?? ''} />
        ))}
        {cars.length === 0 && <p className="air-note kit-no-cars">No cars</p>}
      </div>
    </div>
  );
}

/**
 * Rows are keyed by car while the state comes from the index, so a car that changes place takes on
 * the state of its new place. From the ninth row on the state is an empty string.
 */
function TowerRow({ car, state }: { car: StandingsCar; state: string }) {
  const name = initialDotSurname(car.driverName);
  // The cast is needed because CSSProperties knows no custom properties. React adds no px to
  // these, so the style sheet gets bare numbers: the length of the shortened name, not the full
  // one, and the room of 206.
  const style = {
    '--cls': car.classColor,
    '--len': name.length,
    '--room': nameRoom,
  } as CSSProperties;
  return (
    <div className={`air-row kit-tower-row ${state}`} style={style}>
      <i className="air-rail" />
      <span className="air-pos">
        <PositionText text={state === 'is-out' ? 'DNF' : String(car.position)} />
      </span>
      <span className="kit-centre">
        <span className="air-plate">{car.carNumber}</span>
      </span>
      <span className="air-name">{name}</span>
      <span className="air-num">
        {state === 'is-pit' ? <span className="air-tag">PIT</span> : formatInterval(car.intervalSec, 1)}
      </span>
      <span className="air-num is-soft">{formatLapTime(car.lastLapTimeSec)}</span>
    </div>
  );
}

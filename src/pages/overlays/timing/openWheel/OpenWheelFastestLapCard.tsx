/*
 * Shows the car that has just set the fastest lap: its place, maker's logo, number plate, name,
 * lap and time. Name, number, colour and time come from the event itself, so the card still stands
 * when the car is no longer among the standings; only the logo needs the car.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import { OpenWheelPlate } from '../tower/OpenWheelRow.tsx';
import { heroName } from './heroName.ts';
import type { HeroFastestLap } from './openWheelState.ts';

interface Props {
  event: HeroFastestLap;
  /** Null for a car without one. */
  position: number | null;
  decimals: number;
  title: string;
  lapLabel: string;
  showMfr: boolean;
  car: StandingsCar | undefined;
}

/** Letters; a longer time is set narrower. */
const LONG_TIME = 8;

/**
 * A missing place reads "-", and a lap of 0 or less leaves out the lap label. A time such as
 * 1:23.456 has 8 characters and keeps its normal width; 10:23.456 has 9 and is marked as long.
 */
export function OpenWheelFastestLapCard({ event, position, decimals, title, lapLabel, showMfr, car }: Props) {
  const name = heroName(event.driverName);
  // Measures the same shortened name that is shown; the style sheet receives the result as
  // `--len`.
  const wide = useNameRuler('qor-open-wheel');
  const time = formatLapTime(event.timeSec, decimals);
  return (
    <div className="ow-hero ow-flap" role="status" data-hero="flap" data-slot="fastestLapCard">
      <div className="ow-flap-car">
        <span className="ow-pos" data-slot="position">
          {position ?? '-'}
        </span>
        {showMfr && car && (
          <CarMfrLogo
            carId={car.carId}
            fallback={carMakeFromPath(car.carPath)}
            imgClass="ow-mfr"
            textClass="ow-mfr"
          />
        )}
        <OpenWheelPlate carNumber={event.carNumber} colour={event.classColor} />
      </div>
      <b className="air-name" style={{ '--len': wide(name) } as CSSProperties} data-slot="driverName">
        {inOwnDirection(name)}
      </b>
      <span className="ow-flap-title">
        <b className="air-say">{title}</b>
        {event.lap > 0 && (
          <span>
            {lapLabel} {event.lap}
          </span>
        )}
      </span>
      <b
        className="ow-flap-time"
        data-long={time.length > LONG_TIME ? '1' : undefined}
        data-slot="fastestLapTime"
      >
        {time}
      </b>
    </div>
  );
}

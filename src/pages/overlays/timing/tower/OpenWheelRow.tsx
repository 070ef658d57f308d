/*
 * Draws one row of the open-wheel tower from a car and values that the caller has already settled,
 * such as the name and the timing text. The row works out from the car and the race phase whether
 * to show a place, and writes its conditions as data attributes for the style sheet. Plate and
 * tyre are components of their own, exported so that they can also be drawn outside a row.
 */
import './openWheel.css';
import type { CSSProperties } from 'react';
import { isPlaced, type RacePhase } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { tyreCompoundInfo } from '../../../core/cars/tyreCompound.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { hasBestLap } from '../../../logic/tower/untimedCars.ts';
import { valueTone } from '../../../logic/tower/valueTone.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import type { PlaceChange } from './contracts.ts';
import { isOpenWheelOut, type OpenWheelTiming } from './openWheelTiming.ts';
import { plateTextColour } from './plateTextColour.ts';

interface RowProps {
  car: StandingsCar;
  /** From the top of the tower. */
  index: number;
  /**
   * Its length, not its measured width, decides on is-long: four characters stay as they are, five
   * get the class.
   */
  name: string;
  leader: boolean;
  /** Places are left out between this row and the one above. */
  isAfterGap?: boolean;
  focused: boolean;
  timing: OpenWheelTiming;
  /**
   * When false, an empty span still fills the tyre's cell. The maker's cell, by contrast, is left
   * out altogether without showMfr.
   */
  showTyre: boolean;
  showMfr?: boolean;
  /** Of a race; null in other sessions. */
  racePhase: RacePhase | null;
  /** The timing cell shows a statistic that has popped out. */
  popped?: boolean;
  /**
   * Null leaves data-change off the row, while the flags are written either way, as 0 or 1.
   */
  change: PlaceChange | null;
}

/** Letters; a longer name is set narrower. */
const LONG_NAME = 4;

/**
 * The place becomes '-' for a car that is out, has no valid position, or has no best lap outside a
 * race. A car in position 7 without a best lap therefore shows '-' in qualifying, but 7 in a race
 * as long as it is not out.
 */
export function OpenWheelRow({
  car,
  index,
  name,
  leader,
  isAfterGap = false,
  focused,
  timing,
  showTyre,
  showMfr = false,
  racePhase,
  popped = false,
  change,
}: RowProps) {
  const isOut = isOpenWheelOut(car, racePhase);
  // Some simulators place cars before their first lap.
  const isUntimed = racePhase === null && !hasBestLap(car);
  const wide = useNameRuler('qor-open-wheel');
  return (
    <div
      className="ow-row"
      data-slot="row"
      data-race={flag(racePhase !== null)}
      data-stripe={index % 2}
      data-leader={flag(leader)}
      data-focus={flag(focused)}
      data-out={flag(isOut)}
      data-tyre={flag(showTyre)}
      data-mfr={flag(showMfr)}
      data-change={change ?? undefined}
    >
      {isAfterGap && <i className="lb-gap" />}
      <span className="ow-pos" data-slot="position">
        {isOut || !isPlaced(car.position) || isUntimed ? '-' : car.position}
      </span>
      {showMfr && (
        <span>
          <CarMfrLogo
            carId={car.carId}
            fallback={carMakeFromPath(car.carPath)}
            imgClass="ow-mfr"
            textClass="ow-mfr"
          />
        </span>
      )}
      <OpenWheelPlate carNumber={car.carNumber} colour={car.classColor} />
      <span className="ow-middle">
        <span
          className={name.length > LONG_NAME ? 'air-name ow-name is-long' : 'air-name ow-name'}
          style={{ '--len': wide(name) } as CSSProperties}
          data-slot="driverName"
        >
          {inOwnDirection(name)}
        </span>
        <span
          className={popped ? 'ow-timing is-popped' : 'ow-timing'}
          data-kind={timing.kind}
          data-slot={popped ? 'popoutValue' : 'timing'}
          data-tone={popped ? (valueTone(timing.text) ?? undefined) : undefined}
        >
          <LapFigure isDeleted={timing.isStruck === true}>{timing.text}</LapFigure>
        </span>
      </span>
      {showTyre ? (
        <OpenWheelTyre compound={car.tyreCompound} />
      ) : (
        <span className="ow-tyre is-empty" aria-hidden="true" />
      )}
    </div>
  );
}

/**
 * Anchored at both ends, so '#fff', an empty string and eight digits all fail.
 */
const SIX_DIGITS = /^#?[0-9a-f]{6}$/i;

/**
 * Background and text colour are set together or not at all: a colour that fails the test leaves
 * both to the style sheet. The length given to the style sheet stops at 3, so '1234' is still
 * written in full but styled as three characters.
 */
export function OpenWheelPlate({
  carNumber,
  colour,
  className,
}: {
  carNumber: string;
  colour: string;
  className?: string;
}) {
  // A number of nothing but spaces trims to an empty string, which || replaces and ?? would not.
  const number = carNumber.trim() || '--';
  // The hash is optional in the input and always present in the result: 'ff8000' and '#ff8000'
  // both give '#ff8000'.
  const background = SIX_DIGITS.test(colour) ? `#${colour.replace('#', '')}` : undefined;
  return (
    <span
      className={className ? `ow-plate ${className}` : 'ow-plate'}
      style={background ? { background, color: plateTextColour(background) } : undefined}
      data-len={Math.min(number.length, 3)}
      data-slot="numberPlate"
    >
      {number}
    </span>
  );
}

/**
 * A compound that tyreCompoundInfo does not know gives the same empty cell as a row without tyres,
 * so the columns still line up.
 */
export function OpenWheelTyre({ compound }: { compound: string | null }) {
  const tyre = tyreCompoundInfo(compound);
  if (!tyre) return <span className="ow-tyre is-empty" aria-hidden="true" />;
  return (
    <span className="ow-tyre" data-compound={tyre.tone} data-slot="tyre" title={tyre.label}>
      {tyre.tone}
    </span>
  );
}

/** As `data-` attributes, which style sheets ask for. */
function flag(on: boolean): '0' | '1' {
  // The attribute is present even when off, so selectors must compare the value: [data-out] alone
  // would match every row.
  return on ? '1' : '0';
}

/*
 * Draws one car's row in a pane of the tower: rail, position, number plate, name and one value.
 * The row gets everything ready made through its props, and marks its state in classes and data
 * attributes for the style sheet. Value chooses between a name, a text and a picture by the kind
 * of the value and the mode, and leaves the pictures to ValuePicture.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, memo } from 'react';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { FuelBar, FuelCan } from '../tower/glyphs.tsx';
import { PYLON_ROW_STEP_PX } from '../tower/lookConstants.ts';
import { PylonName } from './PylonName.tsx';
import type { PylonRowProps, PylonValue } from './pylonRowProps.ts';

/** The place of a row or a cell in its pane. */
export function slotStyle(slot: number): CSSProperties {
  // Slot 0 is at the top of the pane, and slot 3 is three row steps below it.
  return { transform: `translateY(${slot * PYLON_ROW_STEP_PX}px)` };
}

/**
 * Props are compared by content, so a row whose objects are rebuilt with equal values isn't drawn
 * again.
 */
export const PylonRow = memo(function PylonRow(row: PylonRowProps & { namePx: number }) {
  const { slot, followStyle, positionChange, valMode, chev } = row;
  // States that don't apply leave a falsy entry, which is filtered out before the join.
  const states = [
    'pylon-row air-row',
    followStyle && 'is-followed',
    positionChange && `pos-${positionChange} is-${positionChange}`,
    valMode === 'pit' && 'is-pit',
    valMode === 'out' && 'is-out',
  ];
  // Later entries of the style win, so a team colour replaces a --team of the class style. The
  // stripe follows the slot and not the car, so the pattern stays put when cars change places.
  return (
    <div
      className={states.filter(Boolean).join(' ')}
      style={
        {
          ...slotStyle(slot),
          ...row.classStyle,
          ...(row.teamColor && { '--team': row.teamColor }),
        } as CSSProperties
      }
      data-slot="row"
      data-stripe={slot % 2}
      data-follow={followStyle ?? undefined}
      data-fhl={followStyle ?? undefined}
      data-val={valMode ?? undefined}
      data-badge={row.badge ?? undefined}
      data-chev={chev ?? undefined}
      data-class-rail={row.hasClassRail ? '' : undefined}
    >
      <i className="air-rail pp-rail" />
      <span className="air-pos pp-pos" data-slot="position">
        <PositionText text={row.pos} />
      </span>
      <span className="pp-num">
        <NumberPlate carNumber={row.num} art={row.artUrls} className="pp-numart" />
      </span>
      <PylonName name={row.name} chev={chev} room={row.namePx} />
      <Value value={row.value} valMode={valMode} />
    </div>
  );
}, equal);

function Value({ value, valMode }: Pick<PylonRowProps, 'value' | 'valMode'>) {
  // This must come before the general text branch, which would take team names for gaps.
  if (value.kind === 'text' && valMode === 'team')
    return <PylonName name={value.text} className="pp-team" slot="statCell" oneLine={12} />;
  if (value.kind === 'text') {
    // An empty pit text gets no tag, as that would paint a box with nothing in it.
    const isTag = valMode === 'pit' && value.text !== '';
    return (
      <span
        className="air-num pp-val"
        data-tone={value.tone ?? undefined}
        data-laps-down={value.lapsDown ?? undefined}
        data-slot={valMode === 'pit' ? 'pitCell' : 'gap'}
      >
        {isTag ? (
          <b className="air-tag">{value.text}</b>
        ) : (
          <LapFigure isDeleted={value.isStruck}>{value.text}</LapFigure>
        )}
        {value.unit && <i>{value.unit}</i>}
      </span>
    );
  }
  // Only pictures get here; both text cases have returned.
  return (
    <span className="air-num pp-val" data-slot="statCell">
      <ValuePicture value={value} />
    </span>
  );
}

function ValuePicture({ value }: { value: Exclude<PylonValue, { kind: 'text' }> }) {
  // A kind without a case returns undefined and draws nothing.
  switch (value.kind) {
    case 'car': {
      // The scale is a percentage of 28 px: 150 gives 42, and 110 gives 30.8, rounded to 31.
      const height = Math.round((28 * value.scale) / 100);
      return <Picture className="pp-carimg-real" sources={[value.url]} style={{ height }} />;
    }
    case 'mfr':
      return <CarMfrLogo carId={value.carId} fallback={value.mfr} />;
    case 'fuel':
      return <FuelBar {...value} />;
    case 'fuelCan':
      return <FuelCan {...value} />;
  }
}

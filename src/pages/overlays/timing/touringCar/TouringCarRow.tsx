/*
 * Draws one car's row from words that are already worked out, so there is no race logic here. The
 * length of its name goes into a measure shared by the column, and what comes back sets the
 * lettering class and the "--len" that the style sheet reads. A value that pops out and the pit
 * text or stopwatch stand in an aside at the end of the row.
 */
import { type CSSProperties, memo } from 'react';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { useCommonLettering, useNameRuler } from '../../kit/useNameInRoom.ts';
import { FastestLapMark } from './FastestLapMark.tsx';
import type { TouringCarCells } from './touringCarCells.ts';

/** Px for a name, and its type size, in rows as high as they get: see "touringCar.css". */
const NAME_PX = 169;
const NAME_SIZE = 23;
/**
 * Caps what one name adds to the shared measure. A name of 25 reports 18, so the others are sized
 * for at most 18, while its own row still takes max(25, 18) = 25.
 */
const MOST_LETTERS = 18;

/**
 * The memo compares props one by one, which works because the cells are strings, booleans and
 * null; an object built on each draw would defeat it. React keeps "key" to itself, hence the
 * separate "rowKey".
 */
export const TouringCarRow = memo(function TouringCarRow(row: TouringCarCells & { rowKey: string }) {
  const { followStyle, change, popout, pit } = row;
  const themeId = useOverlayThemeId('leaderboard');
  const wide = useNameRuler(themeId);
  const own = wide(row.name);
  // Names of a column have one size. One that the operator has made long stands alone.
  const letters = Math.max(own, useCommonMost('name letters', Math.min(own, MOST_LETTERS)));
  const lettering = useCommonLettering(themeId, NAME_SIZE, letters, NAME_PX);
  const states = [
    'air-row lb-row sct-row',
    followStyle && 'is-followed foc',
    change && (change === 'up' ? 'is-up up' : 'is-down dn'),
    pit && 'is-pit',
    row.isOut && 'is-out',
  ];
  // Else the number of the followed car couldn't shine.
  const ownPlate =
    row.plate && followStyle !== 'number'
      ? ({ '--plate': row.plate, '--plate-ink': row.plateInk } as CSSProperties)
      : undefined;
  // A popout of '' still draws its element, as null alone leaves it out. The pit text takes
  // precedence over the stopwatch.
  return (
    <div
      className={states.filter(Boolean).join(' ')}
      style={{ '--len': letters } as CSSProperties}
      data-slot="row"
      data-row={row.rowKey}
      data-fhl={followStyle ?? undefined}
    >
      {row.isAfterGap && <i className="lb-gap" />}
      <span className="air-pos" data-slot="position">
        <PositionText text={row.position} />
      </span>
      <span className="air-plate" style={ownPlate} data-slot="carNumber">
        {row.carNumber}
      </span>
      <span className={`air-name ${lettering}`} data-slot="driverName">
        {inOwnDirection(row.name)}
      </span>
      <span className="air-num" data-slot="gap">
        {row.time}
      </span>
      <span className="sct-aside" data-beside="">
        {popout !== null && (
          <b
            className="air-solid air-num sct-pop"
            data-tone={row.popoutTone ?? undefined}
            data-slot="popoutValue"
          >
            <LapFigure isDeleted={row.isPopoutStruck}>{popout}</LapFigure>
          </b>
        )}
        {pit ? (
          <b className="air-solid sct-pit" data-slot="pitCell">
            {pit}
          </b>
        ) : (
          row.isFastest && <FastestLapMark />
        )}
      </span>
    </div>
  );
});

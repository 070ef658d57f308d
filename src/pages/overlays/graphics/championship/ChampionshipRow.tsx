/*
 * Draws one driver as a list item and is shared by the championship lists, which choose the cells
 * through RowCells and may append their own content as children. State such as cut, band and
 * compression goes out as data attributes, while lead and elimination become class names. Names
 * take one of two ways: a given nameSize lets RowName fit the text, otherwise the measured length
 * is handed on as a CSS variable. MoverCell draws the change of place and needs nothing but a
 * number.
 */
import './championship.css';
import type { CSSProperties, ReactNode } from 'react';
import { missedPlayoff, moverShown } from '#common/league/points/ranking.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { hasDecimalComma, writeNumber } from '../../../core/texts/numbers.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { type BubbleBand, champPlaceText, pointsGapText } from '../../../logic/race/championshipBubble.ts';
import { ColumnFigure } from '../../kit/ColumnFigure.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import { RowName } from './RowName.tsx';

/**
 * Says which cells a list has, not whether a driver has something to put there: a wanted cell
 * without a value stays as an empty one and keeps the columns in line.
 */
export interface RowCells {
  number: boolean;
  flag?: boolean;
  classes?: boolean;
  team?: boolean;
  wins?: boolean;
  /**
   * Has no effect on a compressed row, which drops this cell.
   */
  mover?: boolean;
}

interface Props {
  row: DriverStandingsRow;
  /**
   * A number is written with the decimal mark of the language; a string counts as finished text
   * and is shown as it is, which is how gaps to a leader get in.
   */
  points: string | number;
  cells: RowCells;
  art: readonly string[];
  /** Of the driver's class. */
  style?: CSSProperties;
  /** The last row that goes through. */
  isCut?: boolean;
  /**
   * Marks the row with data-compressed and takes away the mover cell.
   */
  isCompressed?: boolean;
  band?: BubbleBand;
  /** Absent: not shown. */
  toCut?: number;
  /** Px; absent on boards, which fit names and teams together. */
  nameSize?: number;
  /** In place of the whole name. */
  shortName?: string;
  /**
   * Comes last in the line, after the cells chosen above.
   */
  children?: ReactNode;
}

/** A driver's line in every list of the championship. */
export function ChampionshipRow(props: Props) {
  const t = useTranslate();
  const language = useLanguage();
  // A toCut of 0 is a value and gets its cell; only undefined leaves it out. A shortName has no
  // effect without a nameSize, as the other branch writes the whole name.
  const { row, points, cells, art, style, isCut, isCompressed, band, toCut, nameSize, shortName } = props;
  // The ruler depends on the theme, so the length written to --len has to be measured anew when
  // the theme changes.
  const wide = useNameRuler(useOverlayThemeId());
  const total = typeof points === 'number' ? writeNumber(points, hasDecimalComma(language)) : points;
  const classes = ['air-row cho-row', row.rank === 1 && 'is-lead', row.eliminated && 'is-gone'];
  return (
    <li
      className={classes.filter(Boolean).join(' ')}
      style={style}
      data-row=""
      data-slot="row"
      data-band={band}
      data-cut={isCut ? '' : undefined}
      data-compressed={isCompressed ? '' : undefined}
    >
      <span className="air-pos" data-slot="position">
        {champPlaceText(row)}
      </span>
      {/* Names stand in line, also where a driver has no number. */}
      {cells.number &&
        (row.carNumber ? (
          <NumberPlate carNumber={row.carNumber} art={art} />
        ) : (
          <span className="air-plate cho-no-number" />
        ))}
      {cells.flag && (
        <span className="cho-flag">
          <Flag country={row.country} slot="flagImage" />
        </span>
      )}
      {nameSize === undefined ? (
        <span
          className="air-name cho-name"
          style={{ '--len': wide(row.displayName) } as CSSProperties}
          data-fit="name"
          data-slot="driverName"
        >
          <span>{inOwnDirection(row.displayName)}</span>
        </span>
      ) : (
        <RowName
          name={shortName ?? row.displayName}
          isSurname={shortName !== undefined}
          size={nameSize}
          className="cho-who"
        />
      )}
      {cells.classes && (
        <span className="cho-class is-soft" data-slot="className">
          {row.carClass}
        </span>
      )}
      {cells.team && (
        <span className="cho-team is-soft" data-fit="team" data-slot="teamName">
          <span>{row.team.trim()}</span>
        </span>
      )}
      <ColumnFigure of="points" className="cho-points" data-slot="points">
        {missedPlayoff(row, points) ? '' : total}
      </ColumnFigure>
      {toCut !== undefined && (
        <ColumnFigure
          of="to cut"
          className="cho-to-cut"
          data-sign={Math.sign(exactPoints(toCut))}
          data-slot="toCut"
        >
          {/* Whoever is out is behind nobody. */}
          {row.eliminated ? '' : pointsGapText(toCut, language)}
        </ColumnFigure>
      )}
      {cells.wins && (
        <span className="air-num cho-wins is-soft">
          {row.wins > 0 && t('overlay.champ.winsShort', { n: row.wins })}
        </span>
      )}
      {cells.mover && !isCompressed && <MoverCell delta={moverShown(row)} />}
      {props.children}
    </li>
  );
}

/**
 * A positive delta means places won: 3 gives ▲3, -2 gives ▼2 and 0 a dash. data-way carries 1, -1
 * or 0 for the styles.
 */
export function MoverCell({ delta }: { delta: number }) {
  // Zero falls to the lower arrow here, but the dash below is chosen before the sign is used.
  const sign = delta > 0 ? '▲' : '▼';
  return (
    <span className="cho-mover" data-slot="movement">
      <b data-way={Math.sign(delta)}>{delta === 0 ? '—' : `${sign}${Math.abs(delta)}`}</b>
    </span>
  );
}

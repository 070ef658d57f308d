/*
 * Draws one car as a row of cells, for the list of the cards and for the classic board, and gives
 * the element around the rows their widths as CSS variables. Both have to work from the same
 * RowLayout: a width of 0 means that a column is gone, and the row and layoutStyle each leave it
 * out by that test. Texts are then fitted to the widths of the layout, less some padding.
 */
import './results.css';
import { motion, type Transition } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useWordRuler } from '../../kit/useNameInRoom.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { classLetters, classType, namePlace, type RowLayout } from './rowLayout.ts';

export interface ResultsRowProps {
  car: StandingsCar;
  /** "4", or a word for a car without a place. */
  place: string;
  /**
   * Chosen by the list for the room that namePlace gives; the row asks namePlace again to draw it
   * in the same room.
   */
  name: string;
  /** Null where teams aren't shown. */
  team: string | null;
  lap: ReactNode;
  gap: string;
  /** The best of its class wears the class as a chip, the others as a word, and so does who has no place. */
  leadsClass: boolean;
  /**
   * The one that the layoutStyle of the surrounding list was made from.
   */
  layout: RowLayout;
  /** How the row comes in. */
  from: { x: number; duration: number; delay: number };
}

/** Between a lap and the gap behind it: "1:28.301 +1 Runde" read as one. */
const GAP_PAD = 20;
/** The class follows, and slanted letters are a little wider than others. */
const TEAM_PAD = 24;
/** Height of two lines in parts of the type size. */
const TWO_LINES = 2.2;

/**
 * Place, plate and name are there in every row; the other cells depend on their width, and their
 * order is that of layoutStyle. A team without a column of its own goes below the name, inside the
 * name's cell.
 */
export function ResultsRow(props: ResultsRowProps) {
  const { car, place, name, team, lap, gap, leadsClass, layout, from } = props;
  const classStyleOf = useClassStyle();
  const artOf = useNumberArt();
  // Has to ask for the same length as the boards did when they measured the class column.
  const classWord = useClassWord(classLetters(layout.columns, layout.hasTeams));
  const wide = useWordRuler(useOverlayThemeId());
  // The width of a "0" is part of the key, so gaps measured in another typeface go under another
  // key.
  const widestGap = useCommonMost(`results gap ${wide('0')}`, wide(gap));
  const scene = useSceneMotion();
  // Whatever isn't plain digits counts as out, the dash of a car without a position included. Such
  // a row also loses the class chip, even where leadsClass is true.
  const isOut = !/^\d+$/.test(place);
  const { room: nameRoom } = namePlace(layout);
  const teamType = layout.type * 0.84;
  // Tells whether a team name may take two lines. A type of 25 gives a teamType of 21, and two
  // lines need 46.2 px: a pitch of 52 with 4 below leaves 48 and is enough, a pitch of 50 leaves
  // 46 and isn't.
  const hasSpareLine = layout.pitch - layout.gapBelow > TWO_LINES * teamType;
  return (
    <motion.li
      className={isOut ? 'air-solid rs-row is-out' : 'air-solid rs-row'}
      style={classStyleOf(car.classColor) as Record<string, string>}
      data-slot={isOut ? 'retiredRow' : 'row'}
      initial={motionReduced() ? { opacity: 0 } : { opacity: 0, x: from.x }}
      animate={{ opacity: 1, x: 0 }}
      transition={scene.transition<Transition>({
        duration: from.duration,
        ease: [0.16, 1, 0.3, 1],
        delay: scene.stagger(from.delay),
      })}
    >
      <span
        className={place === '1' ? 'air-big air-point rs-pos' : 'air-big air-head rs-pos'}
        data-slot="position"
      >
        <PositionText text={place} />
      </span>
      <NumberPlate carNumber={car.carNumber} art={artOf(car)} />
      <span className="rs-who">
        <AlikeDriverName
          of={`results ${nameRoom}`}
          car={car}
          chosen={name}
          room={nameRoom}
          size={layout.type}
        />
        {team && layout.team === 0 && (
          <FittedText text={team} room={nameRoom} size={19} className="rs-team" slot="teamName" />
        )}
      </span>
      {layout.team > 0 && (
        <span>
          {team && (
            <FittedText
              text={team}
              room={layout.team - TEAM_PAD}
              size={teamType}
              lines={hasSpareLine ? 'alike' : 1}
              className="rs-team"
              slot="teamName"
            />
          )}
        </span>
      )}
      {layout.classW > 0 && (
        <span>
          <span
            className={leadsClass && !isOut ? 'air-chip rs-class' : 'rs-class is-word'}
            data-slot="classChip"
          >
            <FittedText
              text={classWord(car.className)}
              room={layout.classW - 24}
              size={classType(layout.type)}
              className=""
            />
          </span>
        </span>
      )}
      {layout.division > 0 && <span className="rs-word">{car.division}</span>}
      {layout.lap > 0 && (
        <span className="air-num rs-value is-soft" data-slot="lapTime">
          {lap}
        </span>
      )}
      {layout.gap > 0 && (
        <span className="air-num rs-value" data-slot="gap">
          <FittedText
            text={gap}
            room={layout.gap - GAP_PAD}
            size={Math.max(18, layout.type * 0.92)}
            least={widestGap}
            className=""
          />
        </span>
      )}
    </motion.li>
  );
}

/** For the list that holds the rows, and the words over them. */
export function layoutStyle(layout: RowLayout): CSSProperties {
  const { place, plate, name, team, classW, division, lap, gap, end } = layout;
  // Columns without width are dropped rather than written as 0px. The row draws no cell for them,
  // so an extra entry would set all widths after it against the wrong cells. The end width has no
  // cell in the row and comes last for that reason.
  const cells = [place, plate, name, team, classW, division, lap, gap, end].filter((width) => width > 0);
  // The pitch covers a row and the space below it, so the height is the rest: a pitch of 40 with 4
  // below gives 36px.
  return {
    '--rs-cells': cells.map((width) => `${width}px`).join(' '),
    '--rs-h': `${layout.pitch - layout.gapBelow}px`,
    '--rs-gap': `${layout.gapBelow}px`,
    '--rs-type': `${layout.type}px`,
    '--rs-plate': `${plate}px`,
  } as CSSProperties;
}

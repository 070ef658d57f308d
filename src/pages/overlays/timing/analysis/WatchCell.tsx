/*
 * Draws the cell of one driver: number, maker and movement on top, then the car, the name with its
 * tags, and a row of figures. The caller has already chosen the name, the columns and the number
 * pictures; the cell divides its width among them. The tags are measured first, because the name
 * gets what they leave, and that room then sets how the name and the team are fitted. The car bay
 * and each figure are small components with their own rules for what is absent.
 */
import type { ReactNode } from 'react';
import { columnOn } from '#common/domain/columns/registry.ts';
import type { WatchStat } from '#common/domain/columns/surfaces.ts';
import type { OnesToWatch } from '#common/domain/scene/onesToWatch.ts';
import { surnameApart } from '#common/race/driverNames.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { BLANK_IMAGE, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { carMakeFromPath, isTeamName } from '../../../core/drivers/names.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { AlikeDriverCell } from '../../kit/AlikeDriverName.tsx';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { LETTERS_BY_NAME, useClassWord } from '../../kit/useClassWord.ts';
import { useRoom } from '../../kit/useRoom.ts';
import type { StatColumn } from './statColumns.ts';
import type { StatReader } from './watchStats.ts';

interface Props {
  pick: WatchPick;
  name: string;
  /** Px. */
  width: number;
  watch: OnesToWatch;
  /**
   * Their widths are in px of this cell, and are turned into shares of it when they are drawn.
   */
  columns: readonly StatColumn[];
  statOf: StatReader;
  /** Pictures of the car's number. */
  art: readonly string[];
  /** Null = no bay for it. */
  carSrc: string | null;
  /**
   * Left out where the cell stands alone; then no place is drawn.
   */
  rank?: number;
  /**
   * Has an effect just where the name has a part before the surname and is not that of a team.
   */
  accentSurname?: boolean;
  /** Stands before the name. */
  photo?: ReactNode;
  /** Those beside it have names of the same form. */
  list?: string;
  /** Stands behind the other tags. */
  badge?: ReactNode;
}

/** Narrower cells have their tags below the name. */
const NARROW = 300;

/** A driver with his car and figures. */
export function WatchCell({ pick, watch, width, name, columns, statOf, art, carSrc, ...extras }: Props) {
  const { car, net } = pick;
  const classStyle = useClassStyle();
  const withOwnLaps = useOwnLaps();
  const isNarrow = width < NARROW;
  // Compared after trimming, so a team that is already shown as the name is not written twice. A
  // blank team ends up as an empty string and draws no line.
  const team = watch.showTeam && car.team?.trim() !== name ? car.team?.trim() : undefined;
  // Needed before the room of the name. In a cell of 420 px with tags of 102 and no photo the name
  // has 420 - 60 - 102 = 258 px; in a narrow cell nothing is taken off for tags.
  const tags = useTags(pick, watch);
  // A badge is as wide as its text, and a dock as its tower.
  const [place, room] = useRoom(width - 60 - (isNarrow ? 0 : tags.width) - (extras.photo ? 80 : 0));
  // Narrow cells take smaller type to make up for the room they lack.
  const size = isNarrow ? 27 : 32;
  const { lead, surname } = surnameApart(name);
  // The name is drawn in one of three ways: split, alike with its list, or alone, and the split
  // wins over the list. In a split each part gets room by its letters: 5 letters of a name of 9
  // get 150 of 270 px, and the space between keeps its own share.
  return (
    <article
      className={isNarrow ? 'otw-cell is-narrow' : 'otw-cell'}
      style={{ ...classStyle(car.classColor), maxWidth: '100%', width }}
      data-slot="card"
    >
      <header className="air-head otw-top">
        {extras.rank !== undefined && (
          <b className="air-big otw-rank" data-slot="position">
            {extras.rank}
          </b>
        )}
        <NumberPlate carNumber={car.carNumber} art={art} />
        {watch.showMfr && <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} />}
        {watch.showDelta && net !== null && net !== 0 && (
          <b className="air-big otw-delta" data-way={net > 0 ? 'up' : 'down'} data-slot="movement">
            <svg viewBox="0 0 24 20" aria-hidden="true">
              <path d="M2 16L12 6l10 10" />
            </svg>
            {Math.abs(net)}
          </b>
        )}
      </header>
      {carSrc !== null && (
        <CarBay
          src={carSrc}
          carKey={carImageKey(car)}
          carNumber={car.carNumber}
          hasGhost={art.length === 0}
          scale={watch.carScale}
        />
      )}
      <div className="air-solid otw-who">
        {extras.photo}
        <div ref={place}>
          {extras.accentSurname && lead && !isTeamName(name, car) ? (
            <span className="otw-split">
              {[lead, surname].map((part) => (
                <DriverName key={part} name={part} room={(room * part.length) / name.length} size={size} />
              ))}
            </span>
          ) : extras.list ? (
            <AlikeDriverCell of={extras.list} car={car} chosen={name} size={size} />
          ) : (
            <DriverName name={name} room={room} size={size} />
          )}
          {team && <FittedText text={team} room={room} size={20} slot="teamName" />}
        </div>
        {(tags.width > 0 || extras.badge) && (
          <div className="otw-tags">
            {tags.content}
            {extras.badge}
          </div>
        )}
      </div>
      {columns.length > 0 && (
        <dl className="air-head otw-stats">
          {columns.map(({ stat, width: cellWidth }) => (
            <StatCell
              key={stat}
              stat={stat}
              width={cellWidth}
              share={cellWidth / width}
              value={statOf(stat, pick) ?? '—'}
              isStruck={isDeletedLap(stat, withOwnLaps(pick.car))}
              way={stat === 'net' && net ? Math.sign(net) : 0}
            />
          ))}
        </dl>
      )}
    </article>
  );
}

/** With the width that they take beside the name. */
function useTags({ car }: WatchPick, { showFlag, showClass, showDivision }: OnesToWatch) {
  const classWord = useClassWord(LETTERS_BY_NAME)(car.className);
  // A class without a word has no chip, so it must not take width from the name either.
  const hasClass = showClass && classWord !== '';
  const division = showDivision ? car.division?.trim() : undefined;
  // An estimate by letters, not a measurement: "GT3" takes 26 + 30 = 56 px.
  const chipWidth = (text: string) => 26 + text.length * 10;
  // With a flag and the class "GT3" it is 46 + 56 = 102. Zero means that there are no tags, and
  // the cell then leaves out their row unless there is a badge.
  const width =
    (showFlag ? 46 : 0) + (hasClass ? chipWidth(classWord) : 0) + (division ? chipWidth(division) : 0);
  return {
    width,
    content: (
      <>
        {showFlag && <Flag country={car.country} />}
        {hasClass && <ClassChip name={car.className} letters={LETTERS_BY_NAME} />}
        {division && (
          <span className="air-tag" data-slot="division">
            {division}
          </span>
        )}
      </>
    ),
  };
}

interface BayProps {
  src: string;
  carKey: string;
  carNumber: string;
  /**
   * True where the number has no pictures of its own; it is then written in the bay together with
   * the car.
   */
  hasGhost: boolean;
  scale: number;
}

/** Without a picture the number stands alone. */
function CarBay({ src, carKey, carNumber, hasGhost, scale }: BayProps) {
  // The key names the car and goes along with the address of its picture. The result may be null
  // or the blank image, and both count as no picture.
  const image = useStableCarImage(src, carKey);
  const isPictured = image !== null && image !== BLANK_IMAGE;
  // With a picture and number art the image stands alone; if either is missing, the number is
  // written. A number of four characters is marked as long, one of three is not. A scale of 1 sets
  // no transform.
  return (
    <div className="air-livery is-wall otw-bay" data-pictured={isPictured ? '' : undefined}>
      {(hasGhost || !isPictured) && (
        <b className="air-big" data-long={carNumber.length > 3 ? '' : undefined}>
          {carNumber}
        </b>
      )}
      {isPictured && (
        <img
          src={image}
          alt=""
          draggable={false}
          data-slot="carImage"
          style={scale === 1 ? undefined : { transform: `scale(${scale})` }}
        />
      )}
    </div>
  );
}

/**
 * Label above value, each fitted to the column. The outer width is a percentage, so columns shrink
 * along with a cell that is held back by its parent: 140 of 420 px becomes a third.
 */
function StatCell({
  stat,
  width,
  share,
  value,
  isStruck,
  way,
}: {
  stat: WatchStat;
  width: number;
  /** Of the cell. */
  share: number;
  /**
   * A dash where this driver has no figure but the column exists.
   */
  value: string;
  /** It is a lap that was deleted. */
  isStruck: boolean;
  /**
   * -1, 0 or 1. Every stat but the net has 0, and so does a net that is 0 or unknown.
   */
  way: number;
}) {
  const t = useTranslate();
  // A stat that the registry does not know is labelled with its own id.
  const column = columnOn('watch', stat);
  const room = width - 26;
  return (
    <div style={{ width: `${share * 100}%` }} data-slot="statCell" data-way={way}>
      <dt>
        <FittedText
          text={column ? t(column.labelKey) : stat}
          room={room}
          size={16}
          className="air-say"
          slot="statLabel"
        />
      </dt>
      <dd>
        <FittedText text={value} room={room} size={28} className="air-num" slot="statValue">
          {isStruck ? <LapFigure isDeleted>{value}</LapFigure> : undefined}
        </FittedText>
      </dd>
    </div>
  );
}

// The five drawings of the movers. Sizes of names are what the other cells of their row leave.
import type { ComponentType, CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Movers } from '#common/domain/scene/movers.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { useListNames } from '../../kit/listNames.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { LETTERS_BY_NAME, useClassWord } from '../../kit/useClassWord.ts';
import { useReadableName } from '../../kit/useNameInRoom.ts';
import { type MoverLists, mergedMovers } from './movers.ts';

/**
 * What each drawing is handed: the two lists, gains and losses, already ordered and cut to length
 * by `moverLists`, so a look only lays them out and never sorts out who belongs where.
 */
interface LookProps extends MoverLists {
  /**
   * Read by `Classic` alone, which needs it to tell a side that wasn't asked for from one that has
   * no cars. The other looks go by the lists themselves, as `moverLists` leaves an unwanted side
   * empty.
   */
  mode: Movers['mode'];
  /** Beside places that are counted in several classes. */
  namesClass: boolean;
}

/**
 * Typed as a full record, so a new style in `Movers` doesn't compile until it has a drawing here.
 * The functions stand further down, which works because function declarations are hoisted.
 */
export const moversLooks: Readonly<Record<Movers['style'], ComponentType<LookProps>>> = {
  classic: Classic,
  blade: Blade,
  plates: Plates,
  swing: Swing,
  marquee: Marquee,
};

/**
 * Relies on `net` never being 0, as `Mover` promises; a 0 would count as down. The result ends up
 * in `data-way`, and `Plates` also uses it as the key of a list.
 */
const wayOf = (net: number) => (net > 0 ? 'up' : 'down');
/**
 * Carries the direction wherever the number beside it is drawn with `Math.abs`. It has to split at
 * the same point as `wayOf`, or arrow and `data-way` would disagree.
 */
const signOf = (net: number) => (net > 0 ? '▲' : '▼');

/** Room for a name in lists side by side, and in wide ones: a little less than there is, for wide letters. */
const NARROW_PX = 94;
/**
 * The whole row, before `useClassRoom` takes its part for the class chip.
 */
const WIDE_PX = 346;
/** Beside the bars. */
const SWING_PX = 164;
/** Beside a name in a tile. */
const NOW_PX = 50;
/** What the whole width of a tile leaves. */
const TILE_PX = 150;
/** What a line of text leaves to one name. */
const LINE_PX = 284;
/** Beside the rows of the blade. */
const BLADE_PX = 306;
/** Where a line of text begins with what it tells. */
const LANE_PX = 110;
/** Letters that can be read in the narrow room. */
const MOST_LETTERS = 15;

/** Two lists side by side, one above the other where a name is too long for that; one without cars says so. */
function Classic({ mode, namesClass, ...lists }: LookProps) {
  const t = useTranslate();
  // Narrow and wide names are both worked out on every render, since hooks can't be called
  // conditionally and the choice between them depends on the narrow ones.
  const narrowName = useMoverName(lists, NARROW_PX);
  const wideRoom = WIDE_PX - useClassRoom(lists, namesClass);
  const wideName = useMoverName(lists, wideRoom);
  const isCut = useIsCut(lists, narrowName);
  // A chip with a three-letter class asks for 55 px, which would leave hardly 40 of the narrow 94,
  // so naming classes forces the wide form even when all names are short.
  const isWide = isCut || namesClass;
  const nameOf = isWide ? wideName : narrowName;
  const sides = [
    { way: 'up', title: t('overlay.movers.gained'), movers: lists.gained, isShown: mode !== 'losses' },
    { way: 'down', title: t('overlay.movers.lost'), movers: lists.lost, isShown: mode !== 'gains' },
  ];
  // Filtered by mode and not by length: a side that was asked for but has no cars keeps its card
  // and shows a dash.
  return sides
    .filter(({ isShown }) => isShown)
    .map(({ way, title, movers }) => (
      <section key={way} className="air-card mv-list" data-wide={isWide ? '' : undefined} data-slot="card">
        <h2 className="air-head" data-slot="header">
          <FittedText text={title} room={220} size={17} className="air-say" slot="headerTitle" />
        </h2>
        <ol className="air-rows" data-slot="pane">
          {movers.length === 0 && <li className="mv-none">—</li>}
          {movers.map(({ car, net, place }) => (
            <MoverRow
              key={car.carIdx}
              car={car}
              place={place}
              name={nameOf(car)}
              room={isWide ? wideRoom : NARROW_PX}
              namesClass={namesClass}
            >
              <b className="air-big mv-by" data-way={way} data-slot="movement">
                <i>{signOf(net)}</i>
                {Math.abs(net)}
              </b>
            </MoverRow>
          ))}
        </ol>
      </section>
    ));
}

/** Rows beside an upright word. */
function Blade({ gained, lost, namesClass }: LookProps) {
  const t = useTranslate();
  const room = BLADE_PX - useClassRoom({ gained, lost }, namesClass);
  const nameOf = useMoverName({ gained, lost }, room);
  const sides = [
    { way: 'up', title: t('overlay.movers.gained'), movers: gained },
    { way: 'down', title: t('overlay.movers.lost'), movers: lost },
  ];
  // Empty sides are dropped here, so without any movers nothing is drawn. The upright word gets
  // its length from the rows beside it: 88 px for three, 24 for one.
  return sides
    .filter(({ movers }) => movers.length > 0)
    .map(({ way, title, movers }) => (
      <section key={way} className="air-card mv-blade" data-slot="card">
        <UprightWord text={title} way={way} room={movers.length * 32 - 8} />
        <ol className="air-rows" data-slot="pane">
          {movers.map(({ car, net, place }) => (
            <MoverRow key={car.carIdx} {...{ car, place, room, namesClass }} name={nameOf(car)}>
              <b className="air-big mv-count" data-slot="movement">
                {Math.abs(net)}
              </b>
            </MoverRow>
          ))}
        </ol>
      </section>
    ));
}

/** A tile a car; one with a long name has a line more. */
function Plates({ gained, lost, namesClass }: LookProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  // The size of 20 has to be the same here, in `useIsCut` and in the `DriverName` below; otherwise
  // names would be fitted for one size and drawn in another.
  const shortName = useMoverName({ gained, lost }, NARROW_PX, 20);
  const longName = useMoverName({ gained, lost }, TILE_PX, 20);
  const isCut = useIsCut({ gained, lost }, shortName, 20);
  // Decided once for both lists, so that one long name makes all tiles tall and they stay alike.
  const isTall = isCut || namesClass;
  const nameOf = isTall ? longName : shortName;
  // Empty lists go first, so the key can be taken from the first mover; the fallback to 0 there
  // only satisfies the type checker.
  return [gained, lost]
    .filter((movers) => movers.length > 0)
    .map((movers) => (
      <ul
        key={wayOf(movers[0]?.net ?? 0)}
        className="mv-tiles"
        data-tall={isTall ? '' : undefined}
        data-slot="pane"
      >
        {movers.map(({ car, net, place }) => (
          <li
            key={car.carIdx}
            className="air-card"
            style={classStyle(car.classColor)}
            data-way={wayOf(net)}
            data-slot="card"
          >
            <div className="air-solid mv-tile-head">
              <b className="air-big mv-by" data-way={wayOf(net)} data-slot="movement">
                <i>{signOf(net)}</i> {Math.abs(net)}
              </b>
              <NumberPlate carNumber={`#${car.carNumber}`} slot="numberPlate" />
            </div>
            <div className="air-solid mv-tile-foot" data-slot="row">
              <DriverName name={nameOf(car)} room={isTall ? TILE_PX : NARROW_PX} size={20} list="movers" />
              <span className="mv-now">
                <FittedText text={t('overlay.movers.nowPos', { n: place })} room={NOW_PX} slot="position" />
                {namesClass && <ClassChip name={car.className} letters={LETTERS_BY_NAME} />}
              </span>
            </div>
          </li>
        ))}
      </ul>
    ));
}

/** A full bar stands for so many places: one who fell to the back would dwarf all others. */
const FULL_BAR = 3;

/** Bars to both sides of a middle line. */
function Swing(lists: LookProps) {
  // Both lists are drawn as one by `mergedMovers`. The bar stops at its full length while the
  // number goes on: a net of -2 fills two thirds, one of 8 fills it all and still reads +8.
  const t = useTranslate();
  const classStyle = useClassStyle();
  const nameOf = useMoverName(lists, SWING_PX);
  return (
    <section className="air-card mv-swing" data-slot="card">
      <h2 className="air-head">
        <b className="air-say" data-slot="headerTitle">
          {t('overlay.movers.title')}
        </b>{' '}
        <FittedText text={t('overlay.movers.swingSub')} room={290} size={17} slot="caption" />
      </h2>
      <ol className="air-rows" data-slot="pane">
        {mergedMovers(lists).map(({ car, net }) => (
          <li
            key={car.carIdx}
            style={
              {
                ...classStyle(car.classColor),
                '--v': Math.min(Math.abs(net), FULL_BAR) / FULL_BAR,
              } as CSSProperties
            }
            data-way={wayOf(net)}
            data-slot="row"
          >
            <NumberPlate carNumber={`#${car.carNumber}`} />
            <DriverName name={nameOf(car)} room={SWING_PX} list="movers" />
            <span className="mv-bar" />
            <b className="air-num" data-slot="movement">
              {net > 0 ? `+${net}` : net}
            </b>
          </li>
        ))}
      </ol>
    </section>
  );
}

/** Two lines of text; long names stand one below the other. */
function Marquee({ gained, lost, namesClass }: LookProps) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  const shortName = useMoverName({ gained, lost }, 80, 19);
  // Only the tall form has to give up room for a chip, because `namesClass` always brings that
  // form about.
  const lineRoom = LINE_PX - useClassRoom({ gained, lost }, namesClass);
  const longName = useMoverName({ gained, lost }, lineRoom, 19);
  // For each lane, the letters of its short names and the px left for them. A title of six letters
  // and three cars leave 450 - 66 - 204 = 180.
  const lanes = [
    { way: 'up', sign: '▲', title: t('overlay.movers.gained'), movers: gained },
    { way: 'down', sign: '▼', title: t('overlay.movers.lost'), movers: lost },
  ]
    .filter(({ movers }) => movers.length > 0)
    .map((lane) => ({
      ...lane,
      letters: lane.movers.reduce((sum, { car }) => sum + shortName(car).length, 0),
      room: 450 - lane.title.length * 11 - lane.movers.length * 68,
    }));
  // The limit is 94 / 15, about 6.3 px a letter. With 180 px, 28 letters still pass at 6.4, while
  // 29 come to 6.2 and make both lanes tall.
  const isTall = namesClass || lanes.some(({ letters, room }) => room / letters < NARROW_PX / MOST_LETTERS);
  // On one line, each name gets a share of the lane by its letters, at most 160 px: 9 of 28
  // letters in 180 px get about 58. In the tall form each has `lineRoom` to itself.
  const nameOf = isTall ? longName : shortName;
  // Sets the length of the upright word: a line for each car when tall, otherwise one for each
  // lane. Five cars give 164 px, two lanes 56.
  const lines = isTall ? gained.length + lost.length : lanes.length;
  return (
    <section className="air-card mv-marquee" data-tall={isTall ? '' : undefined} data-slot="bar">
      <UprightWord text={t('overlay.movers.title')} room={lines * 36 - 16} />
      <div className="air-solid">
        {lanes.map(({ way, sign, title, movers, letters, room }) => (
          <p key={way} data-slot="row">
            <span className="mv-word" data-way={way}>
              <FittedText
                text={`${sign} ${title}`}
                room={isTall ? LANE_PX : title.length * 11}
                size={14}
                className="air-say"
                slot="caption"
              />
            </span>
            {movers.map(({ car, net, place }, index) => (
              <span key={car.carIdx} className="mv-entry" style={classStyle(car.classColor)}>
                {index > 0 && <i>/</i>}
                <b className="mv-class" data-slot="movement">
                  {Math.abs(net)}
                </b>
                <DriverName
                  name={nameOf(car)}
                  room={isTall ? lineRoom : Math.min(160, (room * nameOf(car).length) / letters)}
                  size={19}
                />
                <small data-slot="position">P{place}</small>
                {namesClass && <ClassChip name={car.className} letters={LETTERS_BY_NAME} />}
              </span>
            ))}
          </p>
        ))}
      </div>
    </section>
  );
}

/**
 * `room` runs along the word, so callers derive it from the number of rows beside it. Without
 * `way`, as in `Marquee`, React leaves the attribute out.
 */
function UprightWord({ text, way, room }: { text: string; way?: string; room: number }) {
  return (
    <h2 className="air-head mv-upright" data-way={way}>
      <FittedText text={text} room={room} size={16} className="air-say" slot="headerTitle" />
    </h2>
  );
}

interface RowProps {
  car: StandingsCar;
  place: number;
  name: string;
  /**
   * The same px that `name` was made for; a different value would fit the name a second time.
   */
  room: number;
  namesClass: boolean;
  /**
   * The count of places, drawn ahead of the number plate.
   */
  children: ReactNode;
}

/**
 * Shared by `Classic` and `Blade`. It returns a list item, so it has to stand inside a list, and
 * the caller sets the key.
 */
function MoverRow({ car, place, name, room, namesClass, children }: RowProps) {
  const classStyle = useClassStyle();
  return (
    <li style={classStyle(car.classColor)} data-slot="row">
      {children}
      <NumberPlate carNumber={`#${car.carNumber}`} />
      <DriverName name={name} room={room} list="movers" />
      {namesClass && <ClassChip name={car.className} letters={LETTERS_BY_NAME} />}
      <span className="air-num mv-place" data-slot="position">
        P{place}
      </span>
    </li>
  );
}

/** Whether a name can't be read whole in the narrow room. Lists that have made way for one stay so while they are up. */
function useIsCut(
  { gained, lost }: MoverLists,
  nameOf: (car: StandingsCar) => string,
  size?: number,
): boolean {
  const readable = useReadableName(useOverlayThemeId());
  const isCut = [...gained, ...lost].some(({ car }) => {
    const name = nameOf(car);
    // Two tests: more than 15 letters count as cut even if they could be squeezed in, and so does
    // any name that comes back changed from the narrow room. `nameOf` should therefore be the one
    // made for that room.
    return name.length > MOST_LETTERS || readable(name, NARROW_PX, size) !== name;
  });
  // The flag travels as 1 or 0, since the shared value is a number, and is turned back by the
  // comparison.
  return useCommonMost('movers cut', isCut ? 1 : 0) === 1;
}

/** What the longest class takes from the names, in px. */
function useClassRoom({ gained, lost }: MoverLists, namesClass: boolean): number {
  const classWord = useClassWord(LETTERS_BY_NAME);
  // The leading 0 keeps the result finite when both lists are empty; `Math.max` of nothing is
  // -Infinity.
  const letters = Math.max(0, ...[...gained, ...lost].map(({ car }) => classWord(car.className).length));
  // 28 px for the chip itself and 9 for each letter, so a word of four takes 64. Without classes
  // the hook still runs, with 0, to keep the order of hooks.
  return useCommonMost('movers class', namesClass ? 28 + 9 * letters : 0);
}

/** `room` and `size` in px. */
function useMoverName({ gained, lost }: MoverLists, room: number, size = 21) {
  // Gains and losses go in together, so that the names of both lists are settled in one call and
  // not side by side.
  const cars = [...gained, ...lost].map(({ car }) => car);
  return useListNames('movers', cars, useOverlayName('movers'), { themeId: useOverlayThemeId(), room, size });
}

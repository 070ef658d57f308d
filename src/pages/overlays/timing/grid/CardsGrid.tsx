/*
 * Shows the whole starting field at once, as cards in columns that are scaled to the room there
 * is. CardsGrid turns the feed into a field, reports that it is showing and runs the step clock
 * with one step for the lot. CardsBoard then splits the field into groups, has cardsLayout work
 * out the sizes and hands that one layout to each Cell, so the cards agree in height and in what
 * they leave out. A Cell decides for itself only what depends on its car, such as the pole mark
 * and whether the team still fits.
 */
import './cardsGrid.css';
import equal from 'fast-deep-equal';
import { AnimatePresence } from 'motion/react';
import { type CSSProperties, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { initialDotSurname } from '../../../core/drivers/names.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { classLabel } from '../../../logic/tower/classLabel.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useOwnLetters } from '../../kit/useNameInRoom.ts';
import { useRoom } from '../../kit/useRoom.ts';
import { CarPicture } from './CarPicture.tsx';
import { type CardsLayout, cardsLayout, LEAST_NAME, POLE_W, teamRoom } from './cardsLayout.ts';
import { CARDS_MOVE, CARDS_STAGGER, CARDS_STAGGERED, cardsStayMs } from './cardsTime.ts';
import { GridBoard } from './GridBoard.tsx';
import { GridWaiting } from './GridWaiting.tsx';
import { buildGridField, type GridField, poleKey } from './gridField.ts';
import { useFit } from './useFit.ts';
import { useGridFeed } from './useGridFeed.ts';
import { useGridLabels } from './useGridLabels.ts';
import { useGridSteps } from './useGridSteps.ts';

/** The whole field at once. */
export function CardsGrid() {
  useSceneClass('grid-scene');
  const feed = useGridFeed();
  const { cars, preRace, isOn, picked } = feed;
  const field = useMemo(() => buildGridField(cars, preRace), [cars, preRace]);
  const settings = useSceneValue((config) => config.grid, equal);
  // Reported while it is on, even with an empty field. The board itself also needs at least one
  // car.
  useReportShowing('grid', isOn);
  const count = field.cars.length;
  // The field is a single step however many cars it has: 0 cars give 0 steps, 1 or 40 cars give 1.
  // The number of cars counts only in how long that step is held.
  useGridSteps({ count: Math.min(1, count), holdMs: () => cardsStayMs(count, settings) });
  return (
    <>
      <GridWaiting feed={feed} count={count} />
      <AnimatePresence>{isOn && count > 0 && <CardsBoard field={field} picked={picked} />}</AnimatePresence>
    </>
  );
}

/**
 * Order matters here: the groups are made first, the layout is reckoned from their sizes, and the
 * delays follow the order in which the groups are drawn.
 */
function CardsBoard({ field, picked }: { field: GridField; picked: string | null }) {
  const t = useTranslate();
  const labels = useGridLabels(picked);
  const classStyleOf = useClassStyle();
  const scene = useSceneMotion();
  const grid = useSceneValue((config) => config.grid, equal);
  // Takes 6 off the room and never asks for less than a quarter of the size. A room of 506 for
  // content 1000 high gives 0.5; content 4000 high would give about 0.13 and gets 0.25, so it may
  // then stick out.
  const { frame, content, scale } = useFit<HTMLDivElement>((room, height) =>
    Math.max(0.25, (room - 6) / height),
  );
  // Needs both the setting and a field of several classes. Otherwise everything is one group
  // without a class header.
  const isGrouped = grid.groupByClass && field.multiClass;
  // Map.groupBy keeps the order in which it meets things, so the classes stand in the order of
  // their first cars and each class keeps the order of the field. Cars of classes A, B, A become
  // [A, A] and [B].
  const groups = isGrouped ? [...Map.groupBy(field.cars, (car) => car.classId).values()] : [[...field.cars]];
  const layout = cardsLayout(
    groups.map((cars) => cars.length),
    grid,
  );
  // Counted over the groups as they are drawn, not over the field. In the case of A, B, A the
  // third car of the field has index 1, so the cards come in from top to bottom even when grouped.
  const places = new Map(groups.flat().map((car, index) => [car.carIdx, index]));
  // The delay grows by one CARDS_STAGGER per card up to CARDS_STAGGERED; cards after that share
  // the last delay, so a big field doesn't take longer to come in than that.
  const delayOf = (car: StandingsCar) =>
    scene.stagger(Math.min(places.get(car.carIdx) ?? 0, CARDS_STAGGERED) * CARDS_STAGGER);

  return (
    <GridBoard
      className="gc"
      title={grid.showTitle ? t('overlay.gridScreen.title') : null}
      details={[grid.showTitle ? labels.session : null, grid.showTrack ? labels.track : null]}
      from={grid.transition === 'slide' ? { y: 48 } : undefined}
      seconds={grid.transition === 'cut' ? 0 : CARDS_MOVE}
    >
      <div ref={frame} className="gc-frame">
        <div
          ref={content}
          className={`gc-rows gs-cols-${grid.columns} gs-d-${grid.density}`}
          data-enter={grid.animation === 'stagger' && !motionReduced() ? '' : undefined}
          style={
            {
              '--cols': layout.columns,
              '--h': `${layout.rowH}px`,
              '--enter': `${scene.ms(CARDS_MOVE * 1000)}ms`,
              transform: `scale(${scale})`,
            } as CSSProperties
          }
        >
          {groups.map((cars) => (
            <section key={cars[0]?.classId}>
              {isGrouped && cars[0] && (
                <header style={classStyleOf(cars[0].classColor)} data-slot="classHeader">
                  <b className="air-say" data-slot="classHeaderName">
                    {classLabel(cars[0].className, t)}
                  </b>
                  <span>
                    {t(cars.length === 1 ? 'overlay.cars.one' : 'overlay.cars.other', { n: cars.length })}
                  </span>
                </header>
              )}
              <div className="gc-cells">
                {cars.map((car) => (
                  <Cell
                    key={car.carIdx}
                    car={car}
                    field={field}
                    layout={layout}
                    delaySec={delayOf(car)}
                    withTeam={grid.showTeam}
                    withClass={grid.showClass && field.multiClass && !isGrouped}
                  />
                ))}
              </div>
            </section>
          ))}
        </div>
      </div>
    </GridBoard>
  );
}

/** Smaller words can't be read, so a team whose name would need them is left out. */
const LEAST_TYPE = 16;

interface CellProps {
  car: StandingsCar;
  field: GridField;
  /**
   * The same object for every card of the board.
   */
  layout: CardsLayout;
  /**
   * In seconds; it reaches the style sheet as --delay.
   */
  delaySec: number;
  /**
   * Only a wish: a blank team name, or one too long for its room, is still left out.
   */
  withTeam: boolean;
  /**
   * Off where the group header already names the class, and in a field of one class.
   */
  withClass: boolean;
}

/**
 * The side shows the place, which is the one in the class when there are several classes; the
 * overall place then goes into the notes as P and a number.
 */
function Cell({ car, field, layout, delaySec, withTeam, withClass }: CellProps) {
  const t = useTranslate();
  const nameOf = useOverlayName('grid');
  const classStyleOf = useClassStyle();
  const classWord = useClassWord()(car.className);
  // A carW of 0 means no picture and no livery behind the name. The name takes 0.4 of rowH within
  // 27 and 44: a row of 100 gives 40, while a row of 60 would give 24 and is held at 27.
  const { rowH, isTall, carW, nameW, notes } = layout;
  // A box position of 0 counts as none, and the class position takes over.
  const boxPos = field.boxPosOf(car) || car.classPosition;
  const isPole = boxPos === 1;
  // The first of a class is on pole wherever it stands overall, so the words are chosen by the
  // overall place. Empty text drops the mark and goes to teamRoom as no pole.
  const pole = isPole ? t(poleKey(field.overallPosOf(car))) : '';
  const team = withTeam && car.team?.trim();
  // The ref is attached only when the notes stand beside the name. In the other layouts nothing is
  // there to be measured.
  const [place, notesW] = useRoom(layout.notesW);
  // The team shares its line with the pole words, the overall place and the class chip, so each of
  // these has to be told here if it is drawn below. A new item in the notes needs a matching
  // entry.
  const teamW = teamRoom(notesW, {
    pole,
    hasPlace: field.multiClass,
    className: withClass ? classWord : '',
  });
  // How many letters of the team fit at the least size. The name is shown whole or not at all:
  // with room for 12 letters, a name of 13 is left out and not cut.
  const teamLetters = useOwnLetters(useOverlayThemeId('grid'), LEAST_TYPE)(teamW);
  const name = nameOf(car);
  // Only a name that is still the driver's full one is cut to initial and surname in a narrow
  // cell. One that nameOf has already changed stays as it is.
  const isWhole = name === car.driverName.trim();
  return (
    <article
      className={isTall ? 'air-card air-solid gc-cell is-tall' : 'air-card air-solid gc-cell'}
      style={{ ...classStyleOf(car.classColor), '--delay': `${delaySec}s` } as CSSProperties}
      data-slot="slot"
    >
      <div className="gc-side">
        <div className={isPole ? 'air-big air-point gc-pos' : 'air-big air-head gc-pos'} data-slot="position">
          {field.multiClass ? boxPos : field.overallPosOf(car)}
        </div>
        <NumberPlate carNumber={car.carNumber} />
      </div>
      <div className={carW > 0 ? 'air-livery gc-who' : 'gc-who'}>
        <div data-notes={notes}>
          <DriverName
            name={nameW < LEAST_NAME && isWhole ? initialDotSurname(name) : name}
            room={nameW}
            size={Math.min(44, Math.max(27, rowH * 0.4))}
            list="cells"
          />
          {notes !== 'none' && (
            <p ref={notes === 'beside' ? place : undefined} className="gc-meta">
              {pole && <FittedText text={pole} room={POLE_W} size={18} className="air-say" />}
              {field.multiClass && <span>P{field.overallPosOf(car)}</span>}
              {withClass && <ClassChip name={car.className} />}
              {team && team.length <= teamLetters && (
                <FittedText text={team} room={teamW} size={20} className="" slot="teamName" />
              )}
            </p>
          )}
        </div>
        {carW > 0 && (
          <div className="gc-car" style={{ width: carW }}>
            <CarPicture car={car} />
          </div>
        )}
      </div>
    </article>
  );
}

/*
 * Walks through the grid row by row: two large cards for the cars of the current row, and beside
 * them a list of up to six rows with the current one marked. FeaturedGrid builds the field from
 * the feed and lets useGridSteps count the rows; that step, held within the rows there are, is the
 * only thing that moves the show on. FeaturedBoard derives the cards, the part of the list, the
 * progress line and the pictures to load ahead from it, so they can't drift apart.
 */
import './featuredGrid.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { ordinalText } from '#common/lib/ordinals.ts';
import { surnameInField } from '../../../core/drivers/names.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { raceDurationText } from '../../../logic/boards/raceInfoValues.ts';
import { raceLength } from '../../../logic/race/lapDisplay.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { NameCell } from '../../kit/DriverName.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { CarPicture, NextCars } from './CarPicture.tsx';
import { GridBoard } from './GridBoard.tsx';
import { GridWaiting } from './GridWaiting.tsx';
import { buildGridField, carsOfRow, type GridField } from './gridField.ts';
import { useGridFeed } from './useGridFeed.ts';
import { useGridLabels } from './useGridLabels.ts';
import { useGridSteps } from './useGridSteps.ts';

/** Rows of the grid beside the two cars. */
const SHOWN_ROWS = 6;

/** Two cars at a time, beside the rows around them. */
export function FeaturedGrid() {
  useSceneClass('grid-scene', 'grid-featured-scene');
  const feed = useGridFeed();
  const { cars, preRace, isOn, picked } = feed;
  const field = useMemo(() => buildGridField(cars, preRace), [cars, preRace]);
  const { rows } = field;
  const rowSec = useSceneValue((config) => config.grid.featuredRowSec);
  // Without rows there is no board, so nothing is reported as showing either.
  useReportShowing('grid', isOn && rows.length > 0);
  const step = useGridSteps({
    count: rows.length,
    // The configured seconds come on top of a fixed part that is longer for the first row. With
    // rowSec at 4 the first row holds for 4700 ms and the later ones for 4450 ms.
    holdMs: (row) => (row === 0 ? 700 : 450) + rowSec * 1000,
    endMs: 350,
  });
  // The field can shrink while the show runs. If 20 rows become 12 at step 15, row 11 is shown.
  // With no rows this is -1, which is harmless only because the board isn't rendered then.
  const row = Math.min(step, rows.length - 1);
  return (
    <>
      <GridWaiting feed={feed} count={rows.length} />
      <AnimatePresence>
        {isOn && rows.length > 0 && <FeaturedBoard field={field} current={row} picked={picked} />}
      </AnimatePresence>
    </>
  );
}

interface BoardProps {
  field: GridField;
  /**
   * Index into field.rows, from 0; the number on the screen is one higher.
   */
  current: number;
  picked: string | null;
}

function FeaturedBoard({ field, current, picked }: BoardProps) {
  const t = useTranslate();
  // The track is named only where there is no series.
  const { session, series, track } = useGridLabels(picked);
  const facts = useRaceFacts();
  const scale = useSceneValue((config) => config.grid.featuredScale);
  const { rows } = field;
  // The current row stays on top of the list until the end of the grid comes into view, then the
  // list stands still and the mark moves down. Of 20 rows, row 3 gives 3 to 8, while row 17 gives
  // 14 to 19. With six rows or fewer the list starts at 0.
  const first = Math.min(current, Math.max(0, rows.length - SHOWN_ROWS));
  const row = rows[current];
  // Undefined on the last row, when there is nothing left to load. Before that its pictures are
  // loaded hidden, so they have a head start when the row comes up.
  const next = rows[current + 1];
  return (
    <GridBoard
      className="gf"
      title={t('overlay.grid.gridStart')}
      details={[session, series ?? track]}
      note={facts && <p data-slot="statCell">{facts}</p>}
      share={(current + 1) / rows.length}
    >
      <div className="gf-block" style={{ '--fg-scale': scale } as CSSProperties}>
        <div className="gf-main">
          <Hero car={row?.pole ?? null} field={field} />
          <Hero car={row?.second ?? null} field={field} />
          <section className="air-card gf-board">
            <h2 className="air-head air-say">{t('overlay.restart.start')}</h2>
            {rows.slice(first, first + SHOWN_ROWS).map(({ pole, second }, index) => (
              <div
                key={pole.carIdx}
                className={first + index === current ? 'gf-row air-solid is-current' : 'gf-row air-solid'}
              >
                <Cell car={pole} field={field} />
                <small>
                  <FittedText text={t('overlay.grid.row', { n: first + index + 1 })} room={74} size={20} />
                </small>
                <Cell car={second} field={field} />
              </div>
            ))}
          </section>
        </div>
      </div>
      {next && <NextCars cars={carsOfRow(next)} />}
    </GridBoard>
  );
}

/** How far the race goes, and what for; empty where it isn't known or not to be shown. */
function useRaceFacts(): string {
  const t = useTranslate();
  // The selector makes a new object each time, so it has to be compared by content. A purse of
  // nothing but spaces is trimmed to nothing and counts as none.
  const { purse, showPurse, showDistance } = useSceneValue(
    ({ grid }) => ({
      purse: grid.purse.trim(),
      showPurse: grid.featuredShowPurse,
      showDistance: grid.featuredShowDistance,
    }),
    equal,
  );
  const length = useTopic('session', raceLength, equal);
  const distance = showDistance && length ? raceDurationText(length.laps, length.sec, t) : '';
  // Parts that are switched off or unknown are false or empty and fall out, so the dot appears
  // only between two real parts.
  return [distance, showPurse && purse].filter(Boolean).join(' · ');
}

interface CarProps {
  /**
   * Null where a row has no second car.
   */
  car: StandingsCar | null;
  field: GridField;
}

/**
 * The card is keyed by its car and the change waits, so the old card has left before the next one
 * enters. Without a car the outer box stays and only the card goes.
 */
function Hero({ car, field }: CarProps) {
  const t = useTranslate();
  const language = useLanguage();
  const nameOf = useOverlayName('grid');
  const classStyleOf = useClassStyle();
  const entrance = useEntrance('card');
  // The place in the whole field, not in the class. The 0 is never seen, since the card needs a
  // car.
  const position = car ? field.overallPosOf(car) : 0;
  return (
    <div className="gf-hero">
      <AnimatePresence mode="wait">
        {car && (
          <motion.article
            key={car.carIdx}
            {...entrance}
            className="air-card"
            style={classStyleOf(car.classColor) as Record<string, string>}
            data-slot="slot"
          >
            <header className="air-head">
              <h2 className={position === 1 ? 'air-say air-point' : 'air-say'} data-slot="position">
                {t('overlay.grid.startingNth', { ord: ordinalText(position, language) })}
              </h2>
              <NumberPlate carNumber={car.carNumber} />
              <NameCell name={nameOf(car)} size={46} />
              <ClassChip name={car.className} />
            </header>
            <div className="air-solid air-livery">
              <CarPicture car={car} className="gf-car">
                <b className="air-big gf-no-car" aria-hidden="true">
                  {car.carNumber}
                </b>
              </CarPicture>
            </div>
          </motion.article>
        )}
      </AnimatePresence>
    </div>
  );
}

/**
 * The hooks stand before the early return because a place can gain or lose its car between
 * renders, and React needs the same hooks each time. The empty box keeps the row at three children
 * when there is no second car.
 */
function Cell({ car, field }: CarProps) {
  const classStyleOf = useClassStyle();
  const hasNamesake = useNamesakes();
  if (!car) return <div />;
  const name = surnameInField(car.driverName, hasNamesake).toUpperCase();
  return (
    <div className="gf-cell" style={classStyleOf(car.classColor)}>
      <b className="air-big">{field.overallPosOf(car)}</b>
      <NumberPlate carNumber={car.carNumber} />
      <NameCell name={name} size={22} list="cells" />
    </div>
  );
}

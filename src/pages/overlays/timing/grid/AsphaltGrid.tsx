/*
 * Draws the starting grid row by row as cars standing on a road. The stepper says which row is on
 * and whether the board shows at all; AsphaltGrid hands that row to the scene, which draws the
 * road, the header, one or two slots and a preview of the row behind. Scene settings decide fonts,
 * scale and which details a slot has. Changing the row swaps the keyed road and slots, while the
 * section around them stays mounted.
 */
import './asphaltGrid.css';
import './grid.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, useEffect } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { loadFont } from '../../../core/theme/loadFont.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { useRoom } from '../../kit/useRoom.ts';
import { asphaltVariables } from './asphaltVariables.ts';
import { bladeTextColour } from './blade/bladeColours.ts';
import { CarPicture, NextCars } from './CarPicture.tsx';
import { GridWaiting } from './GridWaiting.tsx';
import { carsOfRow, type GridField, qualTimeOf } from './gridField.ts';
import { useGridLabels } from './useGridLabels.ts';
import { useGridStepper } from './useGridStepper.ts';

/** One row at a time, on the road that it starts from. */
export function AsphaltGrid() {
  useSceneClass('grid-scene', 'grid-asphalt-scene');
  const stepper = useGridStepper();
  const { field, stage, isOn, picked } = stepper;
  // In a stage that isn't a row the scene is given the first one.
  const row = stage.kind === 'row' ? stage.row : 0;
  // The condition stands inside AnimatePresence so that the scene can fade out before it is
  // removed.
  return (
    <>
      <GridWaiting feed={stepper} count={field.cars.length} />
      <AnimatePresence>
        {isOn && field.rows.length > 0 && <AsphaltScene field={field} row={row} picked={picked} />}
      </AnimatePresence>
    </>
  );
}

/**
 * Made of fonts that the system has, so it needs no loading and is left out of the effect below.
 */
const MONO = "ui-monospace, 'Cascadia Mono', monospace";

function AsphaltScene({ field, row: at, picked }: { field: GridField; row: number; picked: string | null }) {
  const t = useTranslate();
  const { session, series, track } = useGridLabels(picked);
  const raceFlag = useRaceFlag();
  const hidesClass = useHideClass();
  const classWord = useClassWord();
  const scene = useSceneMotion();
  // Compared by content, as the settings are an object.
  const grid = useSceneValue((config) => config.grid, equal);
  const font = grid.asphaltGapFont;
  useEffect(() => {
    // Nothing waits for the font: the scene is drawn meanwhile.
    if (font !== 'mono') void loadFont(font);
  }, [font]);

  // An index past the last row finds nothing and draws nothing. The hooks stand above this return,
  // since their number mustn't change between renders.
  const row = field.rows[at];
  if (!row) return null;
  // Undefined on the last row, which then has no preview.
  const next = field.rows[at + 1];
  // Taken from the box of the pole car and not from the index, so the start line is drawn only
  // where box 1 stands.
  const isFront = field.boxPosOf(row.pole) === 1;
  // The road has the row in its key and the slots have the car, so each step mounts new ones, and
  // what runs on mounting runs again. The second slot is missing in a row with a single car. In
  // the title, empty parts drop out together with their separator.
  return (
    <motion.section
      className="asp"
      data-slot="board"
      data-race-flag={raceFlag}
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={scene.transition({ duration: 0.32, ease: 'easeOut' as const })}
      style={
        {
          ...asphaltVariables(grid.asphaltTune),
          '--asp-scale': grid.asphaltScale,
          '--asp-bg-opacity': grid.asphaltBgOpacity,
          '--asp-gap-font': font === 'mono' ? MONO : fontStack(font),
        } as Record<string, string | number>
      }
    >
      <Road key={`road ${at}`} isFront={isFront} />
      <header className="asp-head" data-slot="header">
        {!hidesClass && (
          <b
            className="air-say"
            style={{ background: row.classColor, color: bladeTextColour(row.classColor) }}
            data-slot="classChip"
          >
            {classWord(row.className) || t('overlay.grid.grid')}
          </b>
        )}
        <h1 className="air-say air-head" data-slot="headerTitle">
          {[session, series ?? track ?? t('overlay.gridScreen.title')].filter(Boolean).join(' · ')}
        </h1>
      </header>
      {row.second && <Slot key={row.second.carIdx} car={row.second} side="two" field={field} />}
      <Slot key={row.pole.carIdx} car={row.pole} side="pole" field={field} />
      <footer className="air-say air-head">
        {t('overlay.grid.gridStart')}
        {'\u00a0·\u00a0'}
        {t('overlay.grid.row', { n: at + 1 })}
      </footer>
      {next && <NextCars cars={carsOfRow(next)} />}
    </motion.section>
  );
}

/** With each row the camera moves one length back along the grid. */
function Road({ isFront }: { isFront: boolean }) {
  // Pure decoration, hence hidden from screen readers. Only the start line depends on the row.
  return (
    <div className="asp-scene" aria-hidden="true">
      <i className="asp-sky" />
      <div className="asp-ground">
        <div className="asp-moving">
          <i className="asp-verge" />
          <i className="asp-road" />
          <i className="asp-seams" />
          <i className="asp-line" />
          {isFront && <i className="asp-start" />}
        </div>
      </div>
    </div>
  );
}

/**
 * `side` ends up in data-side, which the styles can tell the two halves of a row by.
 */
interface SlotProps {
  car: StandingsCar;
  side: 'pole' | 'two';
  field: GridField;
}

function Slot({ car, side, field }: SlotProps) {
  const t = useTranslate();
  const nameOf = useOverlayName('grid');
  const classStyleOf = useClassStyle();
  const grid = useSceneValue((config) => config.grid, equal);
  // Needed even when the overall position is painted on the road: the word for the leader goes by
  // box 1.
  const boxPos = field.boxPosOf(car);
  // Null leaves the place for the gap empty, except in box 1, which names the leader instead.
  const gap = field.qualGapOf(car);
  // `who` is the ref for the box around the name, and `room` is what DriverName gets to fit into.
  const [who, room] = useRoom(540);
  // Nobody has one where the grid was drawn by lot.
  const hasTimes = field.cars.some((one) => qualTimeOf(one) !== null);
  // The lap time depends on the whole field and not on this car: as soon as one car has a time,
  // each slot keeps the place for it, if the settings show it.
  return (
    <article
      className="asp-slot"
      data-side={side}
      data-slot="slot"
      style={classStyleOf(car.classColor) as CSSProperties}
    >
      <div className="asp-paint">
        <i className="asp-box" />
        <b className="asp-num" data-slot="position">
          {grid.asphaltPosition === 'overall' ? field.overallPosOf(car) : boxPos}
        </b>
        {grid.asphaltShowGap && (
          <span className="asp-gap" data-slot="gap">
            {boxPos === 1 ? t('overlay.leader') : gap !== null && formatDelta(gap, 3)}
          </span>
        )}
      </div>
      <CarPicture car={car} className="asp-car" />
      <div className="air-card air-solid asp-plate" data-slot="numberPlate">
        <NumberPlate carNumber={car.carNumber} />
        <div ref={who}>
          <DriverName name={nameOf(car)} room={room} size={50} />
          <p>
            {grid.asphaltShowLap && hasTimes && (
              <b className="air-big" data-slot="lapTime">
                {formatLapTime(qualTimeOf(car), 3)}
              </b>
            )}
            {grid.asphaltShowChip && <ClassChip name={car.className} />}
          </p>
        </div>
      </div>
    </article>
  );
}

/*
 * Puts the walk along the grid on air and takes it off again. A stepper hook supplies the field,
 * the stage, the picked value and the hold time, and `Walk` hands them down to the header, one
 * stage panel and the rail, so all of them stand at the same step. The kind of stage alone decides
 * which panel is mounted. The outer `AnimatePresence` keeps the section in place until its closing
 * fade of 0.62 s is over; without it the walk would vanish at once.
 */
import './ferroWalk.css';
import '../../../kit/ferro/ferro.css';
import { AnimatePresence, motion, type TargetAndTransition } from 'motion/react';
import { useSceneClass } from '../../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../../core/texts/translate.ts';
import { useRaceFlag } from '../../../kit/useRaceFlag.ts';
import { NextCars } from '../CarPicture.tsx';
import { carsOfRow, type GridField } from '../gridField.ts';
import type { GridStage } from '../gridStage.ts';
import '../gridTexts.ts';
import { useGridLabels } from '../useGridLabels.ts';
import { useGridStepper } from '../useGridStepper.ts';
import texts from './texts.en.json' with { type: 'json' };
import { WalkHeader } from './WalkHeader.tsx';
import { WalkFinal, WalkTitle } from './WalkPanels.tsx';
import { WalkRail } from './WalkRail.tsx';
import { WalkRow } from './WalkRow.tsx';

addTexts(texts);

/** A walk along the grid: the front row, then each row with its two cars, and a summary, beside a rail with the whole field. */
export function FerroGridWalk() {
  useSceneClass('grid-scene', 'grid-ferro-scene');
  const bookends = useSceneValue((config) => config.grid.ferroBookends);
  const { field, stage, isOn, picked, holdSec } = useGridStepper({ bookends });
  return (
    <AnimatePresence>
      {isOn && field.cars.length > 0 && (
        <Walk field={field} stage={stage} picked={picked} holdSec={holdSec} />
      )}
    </AnimatePresence>
  );
}

export interface WalkProps {
  field: GridField;
  stage: GridStage;
  picked: string | null;
  holdSec: number;
}

/**
 * A new `key` for each row makes React mount a new panel instead of updating the old one, so the
 * old row can play its exit while the next one enters. A panel that is there when the walk opens
 * skips its entrance, because of `initial={false}`.
 */
function Walk({ field, stage, picked, holdSec }: WalkProps) {
  const raceFlag = useRaceFlag();
  const labels = useGridLabels(picked);
  // On row index 2 this is `rows[3]`; on the title and the final stage it is the front row. After
  // the last row it is undefined, and no `NextCars` is rendered.
  const nextRow = field.rows[stage.kind === 'row' ? stage.row + 1 : 0];
  return (
    <motion.section
      {...walkMove}
      className="fw"
      data-stage={stage.kind}
      data-slot="board"
      data-race-flag={raceFlag}
    >
      <WalkHeader field={field} stage={stage} labels={labels} />
      <div className="fw-stage">
        <AnimatePresence initial={false}>
          {stage.kind === 'title' && <WalkTitle key="title" field={field} />}
          {stage.kind === 'row' && <WalkRow key={stage.row} field={field} index={stage.row} />}
          {stage.kind === 'final' && <WalkFinal key="final" field={field} labels={labels} />}
        </AnimatePresence>
      </div>
      <WalkRail field={field} stage={stage} holdSec={holdSec} />
      {nextRow && <NextCars cars={carsOfRow(nextRow)} />}
    </motion.section>
  );
}

/** This look keeps its own pace in every theme. */
const walkMove: Record<'initial' | 'animate' | 'exit', TargetAndTransition> = {
  initial: { opacity: 0 },
  animate: { opacity: 1, transition: { duration: 0.4, ease: 'easeOut' } },
  exit: { opacity: 0, transition: { duration: 0.62, ease: 'easeIn' } },
};

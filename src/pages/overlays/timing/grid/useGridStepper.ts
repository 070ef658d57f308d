import { useMemo } from 'react';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { buildGridField, type GridField } from './gridField.ts';
import { type GridStage, gridStageOf } from './gridStage.ts';
import { type GridFeed, useGridFeed } from './useGridFeed.ts';
import { useGridSteps } from './useGridSteps.ts';

export interface GridStepper extends GridFeed {
  field: GridField;
  stage: GridStage;
  holdSec: number;
}

/** The first row comes in with the picture around it. */
const FIRST_ENTER_MS = 700;
const ENTER_MS = 550;
const END_MS = 350;

/** Shows the grid row by row; `bookends`: with a title before and a summary after the rows. */
export function useGridStepper({ bookends: wantsBookends = false } = {}): GridStepper {
  const feed = useGridFeed();
  const { cars, preRace, isOn } = feed;
  const field = useMemo(() => buildGridField(cars, preRace), [cars, preRace]);
  useReportShowing('grid', isOn && field.cars.length > 0);

  const holdSec = useSceneValue((config) => config.grid.holdSec);
  const rowCount = field.rows.length;
  const bookends = wantsBookends && rowCount > 0;
  const step = useGridSteps({
    count: rowCount + (bookends ? 2 : 0),
    holdMs: (at) => (at === 0 ? FIRST_ENTER_MS : ENTER_MS) + holdSec * 1000,
    endMs: END_MS,
  });
  return { ...feed, field, stage: gridStageOf(step, rowCount, bookends), holdSec };
}

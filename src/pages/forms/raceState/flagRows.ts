/*
 * Builds the rows for two flag forms, the board and the banner. Both begin with the same check for
 * local yellows, which is a setting of the whole config and not of the board's section.
 */
import { flagBoard } from '#common/domain/scene/flagBoard.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import './raceStateTexts.ts';

const board = sectionRows(
  flagBoard,
  (config) => config.flagBoard,
  (part, { setFlagBoard }) => setFlagBoard(part),
);

/** Counts for all graphics of flags. */
const localYellows: FormRow = {
  kind: 'check',
  labelKey: 'control.ovf.fb.localYellows',
  tipKey: 'control.ovf.fb.localYellowsNote',
  get: (config) => config.localYellowFlags,
  set: (on, { setLocalYellowFlags }) => setLocalYellowFlags(on),
};

/**
 * The head and the check for lean painting belong together and depend on devAdjustments as a pair.
 */
export const flagBoardRows: readonly FormRow[] = [
  localYellows,
  ...showWhen(
    (config) => config.devAdjustments,
    [
      { kind: 'head', textKey: 'control.ovf.fb.perfHead' },
      board.check('leanPaint', 'control.ovf.fb.leanPaint', { tipKey: 'control.ovf.fb.leanPaintNote' }),
    ],
  ),
];

export const flagBannerRows: readonly FormRow[] = [
  localYellows,
  {
    kind: 'note',
    textKey: 'control.ovf.fb.ferro.note',
    // The note concerns a single theme, so the config is ignored and only the theme's id decides.
    show: (_, { themeId }) => themeId === 'ferro-signal',
  },
];

/*
 * Puts together the form rows for takeovers of the tower: a switch for other towers, the presets,
 * the timer, firing by hand and a preset for each race state. Plain settings are bound to the
 * `boardTakeover` section through `sectionRows`, while larger pieces are components in rows of the
 * kind `own`. Each row's `show` decides from the scene and the look whether it appears.
 */
import { boardTakeover, takeoverAvailable } from '#common/domain/scene/partners/boardTakeover.ts';
import { RACE_STATES } from '#common/domain/scene/raceStates.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NestedSection } from '../../../core/ui/NestedSection.tsx';
import type { FormRow, OverlayFormProps } from '../../kit/rows.ts';
import { sectionRows } from '../../kit/sectionRows.ts';
import { isPylon } from '../towerLooks.ts';
import { BoardTakeoverFireRows, BoardTakeoverStatePresetSelect } from './BoardTakeoverFire.tsx';
import { TakeoverPresets } from './TakeoverPresets.tsx';
import '../towerFormTexts.ts';

/**
 * Ties the row builders to one section: the second argument reads it from the scene, the third
 * writes a changed part back.
 */
const rows = sectionRows(
  boardTakeover,
  (config) => config.boardTakeover,
  (part, { setBoardTakeover }) => setBoardTakeover(part),
);

/**
 * Depends on the theme and on the section's own settings, so a row can come or go when either
 * changes.
 */
const isThere: NonNullable<FormRow['show']> = (config, { themeId }) =>
  takeoverAvailable(themeId, config.boardTakeover);

/** Towers that have no place for them can have them all the same. */
export const anyBoardRow = rows.check('anyBoard', 'control.bt.anyBoard', {
  tipKey: 'control.bt.anyBoard.title',
  // Pylon towers don't get this switch; the race states further down are shown for them alone.
  show: (...now) => !isPylon(...now),
});

export const takeoverPresetsRow: FormRow = { kind: 'own', Content: TakeoverPresets, show: isThere };

export const takeoverTimerRows: readonly FormRow[] = [
  rows.check('enabled', 'control.bt.enabled', { show: isThere }),
  rows.stepper('intervalSec', 'control.bt.interval', {
    unit: 's',
    step: 30,
    // The interval matters only with the timer on, so it needs both conditions.
    show: (config, look) => isThere(config, look) && config.boardTakeover.enabled,
  }),
];

/** Partners' pieces that cover the tower for a moment: on a timer, by hand, or after a flag. */
export const boardTakeoverRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.bt.head' },
  anyBoardRow,
  takeoverPresetsRow,
  ...takeoverTimerRows,
  { kind: 'own', Content: FireRows, show: isThere },
  { kind: 'own', Content: StatePresets, show: isPylon },
];

/**
 * The row passes an overlay key, but the fire rows want a theme id. The hook has to run in a
 * component, so this one sits between.
 */
function FireRows({ overlayKey }: OverlayFormProps) {
  return <BoardTakeoverFireRows themeId={useOverlayThemeId(overlayKey)} />;
}

/**
 * One select for each entry of `RACE_STATES`, folded at first. The label is given twice: to the
 * line and to the select itself.
 */
function StatePresets() {
  const t = useTranslate();
  return (
    <NestedSection title={t('control.bt.states.head')} hint={t('control.bt.states.note')} defaultOpen={false}>
      {RACE_STATES.map((state) => (
        <Line key={state} label={t(`control.pylon.state.${state}`)}>
          <BoardTakeoverStatePresetSelect state={state} label={t(`control.pylon.state.${state}`)} />
        </Line>
      ))}
    </NestedSection>
  );
}

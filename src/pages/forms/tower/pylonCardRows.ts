/*
 * Lists the form rows for two things around the tower: the results pane that takes the place of
 * the rows, and the cards docked below. Plain fields go through one binding per section, each
 * wrapping its change for setOvalPylon. The dock's card kinds are stored as one list, so each kind
 * gets a hand-made checkbox that adds itself to that list or takes itself out. For this the dock
 * rows need a function that reads the current config.
 */
import { DOCK_KINDS } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { dock } from '#common/domain/scene/ovalPylon/dock.ts';
import { resultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { DockCardRules } from './DockCardRules.tsx';
import { dockKinds } from './dockKinds.ts';
import { StageResultsFireRow } from './StageResultsFireRow.tsx';
import './towerFormTexts.ts';

const results = sectionRows(
  resultsPane,
  (config) => config.ovalPylon.resultsPane,
  (part, { setOvalPylon }) => setOvalPylon({ resultsPane: part }),
);
const cards = sectionRows(
  dock,
  (config) => config.ovalPylon.dock,
  (part, { setOvalPylon }) => setOvalPylon({ dock: part }),
);

/** Results in place of the rows, after a stage and after the race. */
export const pylonResultsRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylonResults.head' },
  results.check('stage', 'control.pylonResults.stage'),
  results.check('race', 'control.pylonResults.race'),
  results.stepper('holdSec', 'control.pylonResults.hold', {
    unit: 's',
    tipKey: 'control.pylonResults.hold.title',
  }),
  results.stepper('rows', 'control.pylonResults.rows'),
  results.check('points', 'control.pylonResults.points'),
  results.check('teamColorRows', 'control.pylonResults.teamColor'),
  results.check('headshots', 'control.pylonResults.headshots'),
  { kind: 'own', Content: StageResultsFireRow },
];

/** The cards below the tower. */
export const pylonDockRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'head', textKey: 'control.pylonDock.head' },
  { kind: 'note', textKey: 'control.pylonDock.note' },
  ...dockKinds.map(
    (kind): FormRow => ({
      kind: 'check',
      labelKey: `control.pylonDock.kind.${kind}`,
      // The checkbox has no field of its own; it is on while the list contains its kind.
      get: (config) => config.ovalPylon.dock.items.includes(kind),
      set: (on, { setOvalPylon }) => {
        // The list is read at the moment of the click. One captured when the rows were built could
        // undo other checkboxes changed since.
        const { items } = read().ovalPylon.dock;
        const isIn = (one: typeof kind) => (one === kind ? on : items.includes(one));
        // Filtering DOCK_KINDS keeps the stored list in that fixed order and free of duplicates,
        // whatever the order of clicks. If the kinds ran a, b, c and the items were c, a, then
        // ticking b would store a, b, c.
        return setOvalPylon({ dock: { items: DOCK_KINDS.filter(isIn) } });
      },
    }),
  ),
  cards.stepper('holdSec', 'control.pylonDock.hold', { unit: 's', tipKey: 'control.pylonDock.hold.title' }),
  { kind: 'own', Content: DockCardRules },
];

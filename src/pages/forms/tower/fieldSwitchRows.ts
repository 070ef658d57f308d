// What an operator switches on the tower while the race is on.
import { resultsPane } from '#common/domain/scene/ovalPylon/resultsPane.ts';
import {
  type TowerClassView,
  towerClassView,
  towerClassViewPatch,
} from '#common/domain/scene/towerClassView.ts';
import { hasClassView } from '#common/domain/themes/lookup.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { pylon } from '../kit/sharedSections.ts';
import { showWhen } from '../kit/showWhen.ts';
import { canCountInClass } from './towerLooks.ts';
import './towerFormTexts.ts';

const results = sectionRows(
  resultsPane,
  (config) => config.ovalPylon.resultsPane,
  (part, { setOvalPylon }) => setOvalPylon({ resultsPane: part }),
);

/** What its rows show after the flag. */
export const finishSwitchRows: readonly FormRow[] = [
  results.check('points', 'control.pylonResults.points'),
  pylon.check('finishMargins', 'control.pylonRows.margins'),
];

/** Either it shows so, or the whole field. */
const classView = (kind: Extract<TowerClassView['kind'], 'top3' | 'followed'>): FormRow => ({
  kind: 'check',
  labelKey: `control.ovf.lb.classView.${kind}`,
  get: (config) => towerClassView(config.leaderboard).kind === kind,
  set: (on, { setLeaderboard }) => setLeaderboard(towerClassViewPatch({ kind: on ? kind : 'all' })),
});

/** What its rows say of the cars, and which cars they are. */
export const fieldSwitchRows: readonly FormRow[] = [
  pylon.check('outCells', 'control.pylonRows.out'),
  pylon.check('pitCells', 'control.pylonRows.pit'),
  {
    kind: 'check',
    labelKey: 'control.ovf.lb.showClassPos',
    get: (config) => config.leaderboard.showClassPos,
    set: (showClassPos, { setLeaderboard }) => setLeaderboard({ showClassPos }),
    show: canCountInClass,
  },
  classView('top3'),
  classView('followed'),
  // The other pylons mark no classes.
  ...showWhen(
    (_, { themeId }) => hasClassView(themeId),
    [
      {
        kind: 'check',
        labelKey: 'control.pylonRows.classRail',
        get: (config) => config.leaderboard.showClass,
        set: (showClass, { setLeaderboard }) => setLeaderboard({ showClass }),
      },
      {
        kind: 'check',
        labelKey: 'control.ovf.lb.groupByClass',
        get: (config) => config.leaderboard.groupByClass,
        set: (groupByClass, { setLeaderboard }) => setLeaderboard({ groupByClass }),
      },
    ],
  ),
];

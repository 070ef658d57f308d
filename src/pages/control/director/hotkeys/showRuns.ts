// What is on air beside the cameras: graphics, the tower, flags by hand, adverts; and the windows of the operator.
import {
  type ChampionshipTableKind,
  championshipTableKind,
} from '#common/domain/scene/championshipOverlay.ts';
import { isRaceInfoUp } from '#common/domain/scene/features.ts';
import {
  type TowerClassView,
  towerClassView,
  towerClassViewPatch,
} from '#common/domain/scene/towerClassView.ts';
import { isZebLook, zebDeploymentFor } from '#common/domain/scene/zebSafetyCar.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { classesInOrder } from '../../../logic/tower/pylonClassView.ts';
import { nextDockKind } from '../../../logic/tower/pylonDockRules.ts';
import type { CommandContext, CommandRun, CommandRuns } from './commandContext.ts';

/**
 * runCommand looks here after simulatorRuns and before the generated runs, so an id that
 * simulatorRuns also holds never gets this far. A run that returns false makes runCommand report
 * the command as not run; any other result, undefined included, counts as done. The helpers below
 * are function declarations and may be called while this map is built; nextTable is read only when
 * a key is pressed, so it may stand further down.
 */
export const showRuns: CommandRuns = {
  'overlays.blackout': ({ config, actions }) => actions.setOverlaysHidden(!config.overlaysHidden),
  // As its key: a session that was picked for an earlier showing counts no more, and may be another event's.
  'overlays.gridTakeover': ({ config: { grid }, actions }) => actions.fireWithSession('grid', !grid.active),
  'overlays.gridNextRow': ({ config, setters }) => setters.setGridIntro({ step: config.gridIntro.step + 1 }),
  'overlays.raceInfoTakeover': ({ config, actions }) => actions.setRaceInfoUp(!isRaceInfoUp(config)),
  'overlays.boardTakeoverFire': ({ actions }) => actions.fireBoardTakeover(),
  'overlays.driverCardVideoFire': ({ actions }) => actions.fireDriverCardVideo(),
  'strategy.fireStayedOut': ({ client }) => client.strategyCommand('fireStayedOut'),

  'pylon.dockNext': ({ config, actions }) => {
    // With no next dock nothing is fired, yet the command still counts as run, since the block
    // returns undefined and not false.
    const kind = nextDockKind(config.ovalPylon.dock);
    if (kind) actions.fireDock(kind);
  },
  'pylon.dockClear': ({ setters }) => setters.setOvalPylon({ dock: { fire: null, held: null } }),
  'pylon.stageResults': ({ actions }) => actions.fireStageResults(),
  'pylon.classAll': showClasses(() => ({ kind: 'all' })),
  'pylon.classTop3': showClasses(() => ({ kind: 'top3' })),
  'pylon.classFollowed': showClasses(() => ({ kind: 'followed' })),
  'pylon.classNext': showClasses(nextClassView),
  'champ.tableNext': showTable(({ config }) => nextTable[championshipTableKind(config.championshipOverlay)]),
  'champ.table.drivers': showTable(() => 'drivers'),
  'champ.table.teams': showTable(() => 'teams'),
  'champ.table.endurance': showTable(() => 'endurance'),

  'showcaller.toggle': ({ config, setters }) =>
    setters.setShowcaller({ enabled: !config.showcaller.enabled }),
  'pitLane.open': ({ client }) => client.setPitLane('open'),
  'pitLane.closed': ({ client }) => client.setPitLane('closed'),
  'pitLane.clear': ({ client }) => client.setPitLane(null),
  'zeb.safetyCarToggle': ({ config, client, actions }) => {
    // Under any other look the key does nothing. Whether the car is out is asked for the session
    // of the last payload, and the answer picks between withdrawing and deploying, so no toggle
    // state is kept here.
    const session = client.lastPayload('session');
    if (!isZebLook(session?.theme?.themeId, config.overlayThemes)) return;
    const isOut = zebDeploymentFor(config.zebSafetyCar, session && sessionKey(session)) !== null;
    if (isOut) actions.withdrawZebSafetyCar();
    else actions.deployZebSafetyCar();
  },
  'zeb.greenFlag': ({ actions }) => actions.fireZebGreenFlag(),

  'media.adBreak': ({ config, client }) => client.triggerAdBreak([...config.media.adBreak]),
  'media.clearBumper': ({ client }) => client.clearBumper(),
  'app.reopenLastPanel': ({ reopenLastPanel }) => reopenLastPanel(),
  'app.commentatorView': ({ openCommentatorWindow }) => openCommentatorWindow(),
};

/**
 * A closed ring: three presses lead from drivers through teams and endurance back to drivers. The
 * Record type demands an entry for a newly added kind.
 */
const nextTable: Readonly<Record<ChampionshipTableKind, ChampionshipTableKind>> = {
  drivers: 'teams',
  teams: 'endurance',
  endurance: 'drivers',
};

/**
 * The choice is made at the key press, not when the map is built, so the step to the next table
 * starts from the configuration of that moment.
 */
function showTable(choose: (context: CommandContext) => ChampionshipTableKind): CommandRun {
  return (context) => context.setters.setChampionshipOverlay({ table: choose(context) });
}

/**
 * Takes a function for the same reason: nextClassView needs the standings and the leaderboard as
 * they are at the press.
 */
function showClasses(choose: (context: CommandContext) => TowerClassView): CommandRun {
  return (context) => context.setters.setLeaderboard(towerClassViewPatch(choose(context)));
}

/** All, the first three of each, the followed car's class, then each class as it stands in the field. */
function nextClassView({ config, client }: CommandContext): TowerClassView {
  // Before any standings have come the list is empty, and the key goes round the three fixed views
  // alone.
  const classes = classesInOrder(client.lastPayload('standings')?.cars ?? []);
  const views: TowerClassView[] = [
    { kind: 'all' },
    { kind: 'top3' },
    { kind: 'followed' },
    ...classes.map(({ classId }) => ({ kind: 'class', classId }) as const),
  ];
  // Derived from the configuration instead of being counted here, so the next step follows a view
  // that was set by other means.
  const now = towerClassView(config.leaderboard);
  // Class views are equal only when their classId is too; the other kinds have nothing more to
  // compare. The test of now.kind lets the type checker accept now.classId.
  const isNow = (view: TowerClassView) =>
    view.kind === now.kind && (view.kind !== 'class' || now.kind !== 'class' || view.classId === now.classId);
  // Both ends fall back to all classes. With two classes there are five views: after index 4 comes
  // 5, which is undefined. A class that has left the field gives -1, and -1 + 1 is 0, the first
  // view.
  return views[views.findIndex(isNow) + 1] ?? { kind: 'all' };
}

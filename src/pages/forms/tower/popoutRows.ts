/*
 * Lists the form rows for the statistic that pops out beside the tower. Two bindings share the
 * work: one for the popout section itself, one for the timed part nested in it, whose changes are
 * wrapped in both levels before they reach setLeaderboard. The rows of the timed part share one
 * set of options, so they appear together once its switch is on. The hold time is built by hand
 * because it can fall back to the general one.
 */
import { type PopoutStat, popoutKeys } from '#common/domain/columns/surfaces.ts';
import { popout } from '#common/domain/scene/popout.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { popoutLabelKeys } from '../../logic/tower/popoutStats.ts';
import type { FormRow, OverlayLook } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { PopoutAutoStatRow } from './PopoutAutoStatRow.tsx';
import './towerFormTexts.ts';

const { timed } = popout.fields;
const popouts = sectionRows(
  popout,
  (config) => config.leaderboard.popout,
  (part, { setLeaderboard }) => setLeaderboard({ popout: part }),
);
const turns = sectionRows(
  timed,
  (config) => config.leaderboard.popout.timed,
  (part, { setLeaderboard }) => setLeaderboard({ popout: { timed: part } }),
);

const isOn = (config: SceneConfig) => config.leaderboard.popout.timed.enabled;
/**
 * The timed part may have no hold of its own (null or undefined); the general hold then counts,
 * and the stepper shows that value.
 */
const holdOf = ({ leaderboard: { popout: settings } }: SceneConfig) =>
  settings.timed.holdSec ?? settings.holdSec;
/**
 * Marks a row as without effect when the overlay is replaced by something that does not follow the
 * popout settings.
 */
const unused = ({ isReplaced, followsPopout }: OverlayLook) => isReplaced && !followsPopout;
const turning = { show: isOn, unused };

/** A statistic that pops out beside the rows: at a new fastest lap, and every so often. */
export const popoutRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.ovf.lb.popout.head' },
  popouts.check('auto', 'control.ovf.lb.popout.auto', { unused }),
  {
    kind: 'own',
    Content: PopoutAutoStatRow,
    show: (config) => config.leaderboard.popout.auto,
    unused,
  },
  popouts.stepper('holdSec', 'control.ovf.lb.popout.hold', { unit: 's', unused }),
  turns.check('enabled', 'control.ovf.lb.popout.timed.enable', { unused }),
  turns.stepper('intervalSec', 'control.ovf.lb.popout.timed.interval', { unit: 's', step: 5, ...turning }),
  {
    kind: 'order',
    labelKey: 'control.ovf.lb.popout.timed.stats',
    items: popoutKeys.map((value) => ({ value, labelKey: popoutLabelKeys[value] })),
    get: (config) => config.leaderboard.popout.timed.stats,
    set: (stats, { setLeaderboard }) =>
      setLeaderboard({ popout: { timed: { stats: stats as readonly PopoutStat[] } } }),
    ...turning,
  },
  {
    kind: 'stepper',
    labelKey: 'control.ovf.lb.popout.timed.hold',
    tipKey: 'control.ovf.lb.popout.timed.holdTitle',
    get: holdOf,
    // Writes the timed hold alone, so from the first change on it no longer follows the general
    // one.
    set: (holdSec, { setLeaderboard }) => setLeaderboard({ popout: { timed: { holdSec } } }),
    min: popout.fields.holdSec.min,
    max: popout.fields.holdSec.max,
    unit: 's',
    ...turning,
  },
  {
    kind: 'warning',
    textKey: 'control.ovf.lb.popout.timed.holdTrimmed',
    // With no timed hold, a general hold of 8 s and an interval of 5 s, 8 >= 5 and the warning
    // shows. Equal values warn too.
    show: (config) => isOn(config) && holdOf(config) >= config.leaderboard.popout.timed.intervalSec,
  },
  ...(['greenOnly', 'skipCaution', 'skipReplay', 'skipTakeover'] as const).map((key) =>
    turns.check(key, `control.ovf.lb.popout.timed.${key}`, turning),
  ),
];

/*
 * Turns the session, its flag and the operator's scene settings into ready words and numbers that
 * a graphic can bind to. The label, the progress and the pacing words are all worked out from the
 * same session and flag, so they belong to the same moment. useDerived then keeps those that the
 * graphic reads and lays them over the values from further up.
 */
import equal from 'fast-deep-equal';
import { isPacing, type SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { towerClassView } from '#common/domain/scene/towerClassView.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTopicPayload } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { restartLabelKey } from '../../../../logic/grid/restartLabelKey.ts';
import { statusLabel, statusProgress } from '../../../../logic/race/statusReadout.ts';
import { useFieldStatus } from '../../../../logic/race/useFieldStatus.ts';
import { useFlagOfLap } from '../../../../logic/race/useFlagOfLap.ts';
import { DEFAULT_ROWS } from '../../../timing/tower/selectRows.ts';
import { DerivedValuesContext } from '../../contexts.ts';
import type { SurroundingProps } from '../../surroundings.ts';
import { useDerived } from './useDerived.ts';

/** How the session stands, in the words of the built-in graphics, and how the operator has set the tower. */
export function StatusValues({ def, children }: SurroundingProps) {
  const t = useTranslate();
  const session = useTopicPayload('session');
  const field = useFieldStatus(session);
  const flag = useFlagOfLap(session);
  // The selector builds a new object at each call, so it is compared by content; by identity it
  // would look changed every time.
  const { localYellowFlags, mode, lapsToGoFrom, tower } = useSceneValue(
    (config) => ({
      localYellowFlags: config.localYellowFlags,
      mode: config.sessionCountdownMode,
      lapsToGoFrom: config.sessionLapsToGoFrom,
      tower: config.leaderboard,
    }),
    equal,
  );
  const { label, color } = statusLabel(session, flag, t);
  const { main, sub } = statusProgress({ session, flag, mode, lapsToGoFrom, ...field }, t);
  const classView = towerClassView(tower).kind;
  // Without a countdown its label goes too. With local yellows switched off the banner turns a
  // yellow into 'none', while the flag's label still says it. A maxRows of 0 gives DEFAULT_ROWS.
  const derived = useDerived(def, {
    statusCountdown: main,
    statusCountdownLabel: main === null ? null : sub,
    statusFlagLabel: label,
    statusFlagColor: color,
    bannerFlag: flag === 'yellow' && !localYellowFlags ? 'none' : flag,
    paceModeLabel: paceLabel(session, flag, t),
    leaderboardMaxRows: tower.maxRows || DEFAULT_ROWS,
    leaderboardGroupByClass: tower.groupByClass,
    leaderboardClassFilter: classView === 'all' ? null : classView,
  });
  return <DerivedValuesContext value={derived}>{children}</DerivedValuesContext>;
}

/** How the field is lined up behind the pace car. */
function paceLabel(session: SessionPayload | null, flag: SimFlag, t: Translate): string | null {
  // No words before a session is known or while the field isn't pacing.
  if (!session || !isPacing(session.paceMode, flag, session.racePhase)) return null;
  const key = restartLabelKey(session.paceMode);
  return key && t(key);
}

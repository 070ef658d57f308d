/*
 * Gathers what the status strip tells and picks who draws it. `useStatusCells` turns the session,
 * the field, the settings and the flag into cells. A theme with an entry in `statusLooks` draws
 * them in a look of its own, any other one gets `StatusCard`. Only for the card are the cells
 * adapted to a tower in the same picture, which `useTowerBeside` describes.
 */
import './flagTexts.ts';
import equal from 'fast-deep-equal';
import type { CSSProperties } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { towerFamily } from '#common/domain/themes/lookup.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { sourceKind } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useFieldStatus } from '../../../logic/race/useFieldStatus.ts';
import { useFlagOfLap } from '../../../logic/race/useFlagOfLap.ts';
import { StatusCard } from './StatusCard.tsx';
import { cellsBesideTower, type StatusCells, statusCells, type TowerBeside } from './statusCells.ts';
import { statusLooks } from './statusLooks.ts';

/** The flag, the clock and what else a viewer asks who has just switched on. */
export function StatusStrip() {
  const themeId = useOverlayThemeId('status');
  const session = useTopicPayload('session');
  const cells = useStatusCells(session, themeId);
  const sizePct = useSceneValue(({ statusStrip }) => statusStrip.sizePct);
  const tower = useTowerBeside();
  // A scale for the style sheet: 80 per cent becomes 0.8. At 100 no variable is set, and the
  // sheet's own size holds.
  const size = sizePct === 100 ? undefined : ({ '--size': sizePct / 100 } as CSSProperties);
  const look = statusLooks[themeId];
  if (!look) {
    // Both are needed to adapt the cells; without a tower or a session they are shown as they are.
    const shown = tower && session ? cellsBesideTower(cells, tower, session) : cells;
    return <StatusCard cells={shown} session={session} size={size} />;
  }
  const Look = lazyPage(look);
  return <Look cells={cells} style={size} />;
}

/** Null while no tower is in the same picture: a source of its own may stand anywhere. */
function useTowerBeside(): TowerBeside | null {
  const family = towerFamily(useOverlayThemeId('leaderboard'));
  return useSceneValue((config) => {
    if (!isOverlayOn(config, 'leaderboard') || sourceKind() === 'obs-overlay') return null;
    // A tower of any other family counts as having a clock; a pylon does so only in its broadcast
    // style. The object is new on each run, so `equal` compares it by content.
    return { family, hasClock: family !== 'pylon' || config.ovalPylon.towerStyle === 'broadcast' };
  }, equal);
}

function useStatusCells(session: SessionPayload | null, themeId: string): StatusCells {
  const t = useTranslate();
  const field = useFieldStatus(session);
  const settings = useSceneValue(
    (config) => ({
      shows: config.statusStrip,
      imperial: config.units === 'imperial',
      mode: config.sessionCountdownMode,
      lapsToGoFrom: config.sessionLapsToGoFrom,
    }),
    equal,
  );
  const flag = useFlagOfLap(session);
  // The order of the spreads matters: `field` comes last and wins over an entry of the same name.
  return statusCells(
    {
      ...settings,
      session,
      // On this league's scoreboard a green track is the normal state, and no news.
      flag: themeId === 'zeb' && flag === 'green' ? 'none' : flag,
      namesFlags: themeId === 'ferro-signal',
      ...field,
    },
    t,
  );
}

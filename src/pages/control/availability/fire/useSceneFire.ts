import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import { isCueHeld } from '#common/domain/control/cues.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { gridRefusal } from '#common/domain/scene/gridRefusal.ts';
import { resolveGridSourcePick, resolveSourcePick } from '#common/domain/scene/sourcePicks.ts';
import { cueEmptyReason } from '#common/race/cueContent.ts';
import { isCooldown, isFlagOut } from '#common/race/raceStates.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { gridSourceText } from '../../../forms/boards/gridSourceText.ts';
import { sessionResultsOf } from '../../../logic/boards/podiumGroups.ts';
import { heatInvertFor } from '../../../logic/grid/heatInvertFor.ts';
import { gridSourceStatus } from '../../../logic/grid/useGridSource.ts';
import { useCoveredOverlays } from '../../monitor/obsSources.ts';
import { useAvailabilityContext } from '../availabilityContext.ts';
import { isBoardUp } from '../boardOnAir.ts';
import { cueContentContext, cueEmptyText } from './cueContentContext.ts';
import { gridRefusedText, noteGridRefused } from './gridRefused.ts';
import { type SceneCue, type SourceMenu, sourceSessions } from './sourceSessions.ts';

export interface SceneFireState {
  readonly cue: SceneCue;
  readonly name: string;
  readonly menu: SourceMenu;
  /** The finished session that the operator picked; null = the automatic source. */
  readonly pickedNum: number | null;
  readonly pickedLabel: string | null;
  /** Viewers see it, or will as soon as there is something to show: the next press takes it off. */
  readonly onAir: boolean;
  /** What the automatic source is now. */
  readonly autoText: string;
  /** Why the automatic grid can't be shown. */
  readonly autoBlocked: string | null;
  /** What viewers would take for something else, because the race isn't where this board belongs. */
  readonly untimely: string | null;
  /** With null for the automatic source. Gives what the operator must know; without it all went well. */
  readonly fire: (sessionNum: number | null) => string | null;
  readonly off: () => void;
}

/** Shows the starting grid, the results or the podium of the session that the operator wants, and takes it off. */
export function useSceneFire(cue: SceneCue): SceneFireState {
  const t = useTranslate();
  const { config, actions } = useSceneConfig();
  const context = useAvailabilityContext();
  const session = useTopic('session', eventOf, equal);
  const sessionResults = useTopic('results', sessionResultsOf) ?? null;
  const auto =
    useTopic('standings', ({ cars }) => gridSourceStatus(cars), Object.is, cue === 'grid') ?? 'none';
  const themeId = useOverlayThemeId(cue);
  const { subSessionId, sessionNum = -1, roundResults = null } = session ?? {};

  const { sessionKind, racePhase = 'pre' } = context ?? {};
  const isRaceRun = sessionKind === 'race' && isFlagOut(racePhase);
  const menu = useMemo(
    () => sourceSessions(cue, { sessionNum, roundResults, sessionResults, themeId, isRaceRun }),
    [cue, sessionNum, roundResults, sessionResults, themeId, isRaceRun],
  );
  const isGrid = cue === 'grid';
  const pickedNum = isGrid
    ? (resolveGridSourcePick(config.grid.sourcePick, subSessionId, sessionNum)?.sessionNum ?? null)
    : resolveSourcePick(config[cue].sourcePick, subSessionId);
  const labelOf = (num: number) =>
    [menu.suggested, ...menu.others, ...(sessionResults ?? [])].find((item) => item?.sessionNum === num)
      ?.label ?? `#${num}`;
  const rival = useCoveredOverlays()[cue];
  const isCalled =
    !isGrid && (isCueHeld(config, cue, context?.cueSessionUid) || isBoardUp(cue, context, config));
  // Behind the other board a press brings it up in front.
  const onAir = isGrid ? config.grid.active : isCalled && rival !== 'results' && rival !== 'podium';
  const refusal =
    isGrid && !onAir && session ? gridRefusal({ grid: { ...config.grid, sourcePick: null } }, session) : null;
  const autoBlocked = refusal && gridRefusedText(t, refusal);

  const isRaceOn = sessionKind === 'race' && !isCooldown(racePhase);
  const early = !isGrid && isRaceOn ? t('control.fire.early') : null;

  function refusedBecause(): string | null {
    if (isGrid) {
      if (refusal) noteGridRefused(refusal);
      return autoBlocked;
    }
    const empty = cueEmptyReason(cue, { ...cueContentContext(config, cue), enabled: true });
    return empty && cueEmptyText(t, empty);
  }

  return {
    cue,
    name: t(`control.fire.go.${cue}`),
    menu,
    pickedNum,
    pickedLabel: pickedNum === null ? null : labelOf(pickedNum),
    onAir,
    autoText: isGrid
      ? gridSourceText(t, { picked: null, auto, pickInvert: null })
      : t('control.fire.autoLive'),
    autoBlocked,
    untimely: refusal?.reason === 'raceStarted' ? autoBlocked : early,
    fire(num) {
      const refused = num === null ? refusedBecause() : null;
      if (refused !== null) return refused;
      // The window itself tells of what couldn't be sent.
      const isSent = actions.fireWithSession(cue, true, num);
      const picked = isGrid ? sessionResults?.find((result) => result.sessionNum === num) : undefined;
      if (!isSent) return null;
      if (!picked) return num === null ? early : null;
      const invert = heatInvertFor(picked, sessionResults ?? [], config.grid.invert, roundResults !== null);
      return invert?.places === null
        ? t(`control.fire.grid.invertUnknown.${invert.kind}`, { session: picked.label || `#${num}` })
        : null;
    },
    off: () => void actions.fireWithSession(cue, false),
  };
}

function eventOf({ subSessionId, sessionNum, roundResults, gridReady }: SessionPayload) {
  return { subSessionId, sessionNum, roundResults, gridReady };
}

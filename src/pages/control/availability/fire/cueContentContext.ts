import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { CueContentContext, CueEmptyReason } from '#common/race/cueContent.ts';
import { lastTopicPayload } from '../../../core/live/topicHooks.ts';
import { fastestLapTracker } from '../../../logic/race/fastestLapTracker.ts';
import { fastestSectorTracker } from '../../../logic/race/fastestSectorTracker.ts';

/** What `cueEmptyReason` needs to know, from what this window has heard last. */
export function cueContentContext(config: SceneConfig, key: string): CueContentContext {
  // A window that has never asked for the league's past can't tell that there is none.
  const history: LeagueHistory | undefined = lastTopicPayload('leagueHistory') ?? undefined;
  return {
    enabled: isOverlayOn(config, key),
    session: lastTopicPayload('session'),
    cars: lastTopicPayload('standings')?.cars ?? [],
    flag: lastTopicPayload('liveData')?.flag,
    focusedIdx: lastTopicPayload('director')?.focusedCarIdx ?? null,
    localYellowFlags: config.localYellowFlags,
    fastestLapLog: fastestLapTracker.peekEvents(),
    fastestSectorLog: fastestSectorTracker.peekEvents(),
    history,
    championship: lastTopicPayload('championship')?.standings,
    historyConfig: normalizeStatCardData(config.norvaneHistory),
  };
}

/** Why a graphic would show nothing if it were called up now, in a sentence. */
export function cueEmptyText(t: Translate, { reason, vars }: CueEmptyReason): string {
  return t(`control.air.cue.${reason}`, { ...vars });
}

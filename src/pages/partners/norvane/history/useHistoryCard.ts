import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { type NorvaneHistorySettings, normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';

export interface HistoryCard {
  readonly settings: NorvaneHistorySettings;
  /** Null until it has arrived. */
  readonly history: LeagueHistory | null;
  /** In previews: whatever there is to see. */
  readonly isForced: boolean;
  /** How often the operator has shown the card. */
  readonly shot: number;
  /** Whether the card may be seen; `held`: what it came up for by itself. */
  readonly isUp: (held: string | null) => boolean;
}

/** What the cards about a league's past share. They belong to their set and show nothing in other themes. */
export function useHistoryCard(): HistoryCard {
  const stored = useSceneValue((config) => config.norvaneHistory, equal);
  const settings = useMemo(() => normalizeStatCardData(stored), [stored]);
  const history = useTopicPayload('leagueHistory');
  const isForced = useForcedShow();
  const cue = useFrameCue();
  const isItsTheme = useOverlayThemeId() === 'norvane';
  return {
    settings,
    history,
    isForced,
    shot: cue.shot,
    isUp: (held) => isItsTheme && (isForced || cue.on || held !== null),
  };
}

// The starting grid was asked for and can't be shown: half a grid on air is worse than none.
import { useEffect, useRef } from 'react';
import type { GridRefused } from '#common/domain/live/payloads.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useBriefState } from '../../../core/ui/useBriefState.ts';

export type GridRefusedNotice = Omit<GridRefused, 'nonce'>;

const NOTICE_MS = 12_000;
const refusals = listeners<GridRefusedNotice>();

/** For a refusal that this window knows without asking the service. */
export function noteGridRefused({ reason, placed, field }: GridRefusedNotice): void {
  refusals.emit({ reason, placed, field });
}

export function gridRefusedText(t: Translate, { reason, placed, field }: GridRefusedNotice): string {
  const known = reason === 'partial' || reason === 'raceStarted' ? reason : 'noGrid';
  return t(`control.fire.grid.blocked.${known}`, { placed, field });
}

/** The last refusal, for some seconds, unless the grid has come on air since; and what takes it away before. */
export function useGridRefusedNotice(): [notice: GridRefusedNotice | null, clear: () => void] {
  const [notice, setNotice] = useBriefState<GridRefusedNotice | null>(null, NOTICE_MS);
  useEffect(() => refusals.subscribe(setNotice), [setNotice]);

  const told = useTopic('session', (session) => session.gridRefused ?? null);
  const seen = useRef<number>(undefined);
  useEffect(() => {
    if (told === undefined) return;
    const nonce = told?.nonce ?? 0;
    // What was refused before the window opened is no news.
    const isNews = seen.current !== undefined && nonce !== seen.current;
    seen.current = nonce;
    if (told && isNews) setNotice({ ...told });
  }, [told, setNotice]);
  const isOnAir = useSceneValue(({ grid }) => grid.active);
  // Nor does it come back when the grid goes.
  useEffect(() => {
    if (isOnAir) setNotice(null);
  }, [isOnAir, setNotice]);
  return [isOnAir ? null : notice, () => setNotice(null)];
}

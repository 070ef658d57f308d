import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { TakeoverPlay, TakeoverTimeline } from './takeoverSchedule.ts';
import { useTakeoverScheduler } from './useTakeoverScheduler.ts';

/** The timer leaves viewers the running order for at least so long. */
const LEAST_INTERVAL_SEC = 60;

/** A promotion over the tower, by its settings; null where nothing may move. Only for pages that know the settings. */
export function usePromoPlay(
  timeline: TakeoverTimeline,
  quietUntilMs = 0,
  section: 'morvat' | 'qorPromo' = 'morvat',
): TakeoverPlay | null {
  const { takeover, takeoverIntervalSec, fire, held } = useSceneValue((config) => config[section]);
  const play = useTakeoverScheduler({
    enabled: takeover && takeoverIntervalSec > 0,
    intervalSec: Math.max(LEAST_INTERVAL_SEC, takeoverIntervalSec),
    // Partners have the same clock, and their moment comes first.
    lagSec: section === 'qorPromo' ? LEAST_INTERVAL_SEC / 2 : 0,
    suppressed: false,
    quietUntilMs,
    fire,
    stateFire: 0,
    held,
    timelineFor: () => timeline,
  });
  return motionReduced() ? null : play;
}

/** For the root of the promotion. */
export function playClasses(name: string, { active, paused }: TakeoverPlay): string {
  return [name, active && 'is-active', paused && 'is-held'].filter(Boolean).join(' ');
}

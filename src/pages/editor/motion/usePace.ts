import { useTopic } from '../../core/live/topicHooks.ts';
import { motionFeelTiming } from '../../core/theme/motionFeel.tsx';

/** How much longer all movements take in the look on air than the graphic says. */
export function usePace(): number {
  return motionFeelTiming(useTopic('session', (session) => session.theme?.motionFeel)).duration;
}

import { useThemeOnAir } from '../../../core/theme/useThemeOnAir.ts';
import { useLook } from '../../look/lookEditor.ts';
import { usePublishTarget } from '../../look/publishTarget.ts';
import type { PublishState } from '../saveStateView.ts';

/** Whether viewers have the open look as it is. Nothing of a look that is for a league which isn't live. */
export function useLookPublishState(changes: number): PublishState {
  const id = useLook((look) => look.id);
  const onAir = useThemeOnAir();
  const target = usePublishTarget();
  if (!target || target.kind === 'league') return null;
  if (changes > 0) return 'changed';
  return onAir.customThemeId === id ? 'live' : null;
}

import { useTheme } from '../../../core/theme/useTheme.ts';
import { useLook } from '../../look/lookEditor.ts';
import { usePublishTarget } from '../../look/publishTarget.ts';
import type { PublishState } from '../saveStateView.ts';

/** Whether viewers have the open look as it is. Nothing of a look that is for a league which isn't live. */
export function useLookPublishState(changes: number): PublishState {
  const id = useLook((look) => look.id);
  const { theme } = useTheme();
  const target = usePublishTarget();
  if (!target || target.kind === 'league') return null;
  if (changes > 0) return 'changed';
  return theme.customThemeId === id ? 'live' : null;
}

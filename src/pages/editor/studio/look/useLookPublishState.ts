import { useMemo } from 'react';
import { themeFingerprint } from '../../look/fingerprint.ts';
import { useLook } from '../../look/lookEditor.ts';
import type { PublishState } from '../saveStateView.ts';

/** Whether the open look was on air as it is. */
export function useLookPublishState(): PublishState {
  const look = useLook((now) => now);
  const hasStaged = useLook((_, { history }) => Object.keys(history.now.staged).length > 0);
  const published = useLook((_, { lists }) => lists.saved.find(({ id }) => id === look.id));
  return useMemo(() => {
    if (!published) return null;
    return !hasStaged && themeFingerprint(published) === themeFingerprint(look) ? 'live' : 'changed';
  }, [published, look, hasStaged]);
}
